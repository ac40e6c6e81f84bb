/*
 * Turns the steps of the charge into animation states, particles and the hiding of the weapon.
 * ShowSpecialAnim picks the visuals from the step in Detail, and EndSpecialAnim ends the charge
 * particles and, for step 0, starts the routine that brings the weapon back. Fury is separate and
 * follows the general effect calls.
 */
using Engine.Animation;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the buffalo: it paws the ground, charges and tosses its victim. It steams while it is furious.</summary>
public sealed partial class BuffaloRenderer : CharacterRenderer
{
    private const string Thrust = "ChargedDashThrust";
    /// <summary>
    /// These steps must match the numbers ChargedDashThrustController sends: 0 from its setup, 1
    /// when the run starts, 2 from its tossed victim.
    /// </summary>
    private const int Paws = 0;
    private const int Charges = 1;
    private const int Tosses = 2;
    private const float SecondsToToss = 0.1f;
    private const float SecondsToTakeWeapons = 0.5f;

    private static readonly AnimatorName ActiveToss = "ActiveToss";

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _fury;
    [Field] private PooledParticleSystem? _paws;
    [Field] private PooledParticleSystem? _charge;
    [Field] private PooledParticleSystem? _toss;

    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        base.StartEffect(effect, durationInSeconds, objects);
        if (effect == EffectType.Fury)
            _fury.Begin();
    }

    public override void StopEffect(EffectType effect, params object[] objects)
    {
        base.StopEffect(effect, objects);
        if (effect == EffectType.Fury)
            _fury.End();
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Thrust)
            return;

        switch (properties.Detail)
        {
            case Paws:
                WeaponObj.SetActive(false);
                // Clears a trigger left over from an earlier charge, which could otherwise end the
                // new animation at once.
                ResetTrigger(EndSpecialTrigger);
                PlayState(SpecialParam, SpecialLayerIndex);
                _paws.Begin();
                break;
            case Charges:
                PlayState(SpecialIdleParam, SpecialLayerIndex);
                _charge.Begin();
                break;
            case Tosses:
                PlayState(ActiveToss, SpecialLayerIndex);
                _toss.Begin();
                break;
        }
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Thrust)
            return;

        // Runs for a stop of step 1 too, which ends the particles but neither stands the buffalo
        // up nor shakes the camera.
        _charge.End();
        if (properties.Detail != 0)
            return;

        StartRoutine(StandUp());
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play();
    }

    /// <summary>
    /// The waits add up: the end trigger fires after 0.1 s and the weapon returns 0.5 s later, 0.6
    /// s after the stop.
    /// </summary>
    private IEnumerable<Wait> StandUp()
    {
        yield return Wait.Seconds(SecondsToToss);
        SetTrigger(EndSpecialTrigger);
        yield return Wait.Seconds(SecondsToTakeWeapons);
        WeaponObj.SetActive(true);
    }
}
