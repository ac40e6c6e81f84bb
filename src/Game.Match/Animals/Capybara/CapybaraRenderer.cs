/*
 * Draws the capybara's dive as a timed routine and its bath as a pose with particles.
 * ShowSpecialAnim starts Jump, which raises the model frame by frame and paints the landing hint;
 * Land undoes both and is shared by the normal end, EndSpecialAnim, death and reset. The bath
 * arrives through the four passive-skill callbacks, where conjuring drives the animation and the
 * active phase drives the particles. Weapon visibility depends on both: the dive hides it, and
 * water keeps it hidden.
 */
using System.Numerics;
using Engine.Animation;
using Game.Match.Arena;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows the capybara: it curls up for its dive and drops, and relaxes in its bath.</summary>
public sealed partial class CapybaraRenderer : CharacterRenderer, IConjuredPassiveSkill
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const float SecondsToTakeWeapon = 0.6f;

    /// <summary>Radius for which the bath's effects are drawn, in world units.</summary>
    private const float DrawnRadius = 5;

    private static readonly AnimatorName Aiming = "Aiming";
    private static readonly AnimatorName CancelPassive = "CancelPassive";

    [Field] private SubmerseSparProperties _passiveSkillProperties = null!;

    /// <summary>Marks the landing place.</summary>
    [Field] private GroundHint? _landingHint;

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _groundStart;
    [Field] private PooledParticleSystem? _groundImpact;
    [Field] private PooledParticleSystem? _waterImpact;
    [Field] private PooledParticleSystem? _passiveStart;
    [Field] private PooledParticleSystem? _passiveLoop;

    /// <summary>Height along the way, as a share of the peak.</summary>
    [Field] private AnimationCurve _jumpInterpolation = AnimationCurve.Parse("0:0 0.5:1:flat 1:0", null);

    [Field] private float _jumpHeight = 5;

    private CharacterLift _lift = null!;
    private Routine _jump;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
        WeaponObj.SetActive(false);
        _groundStart.Begin();
        // The multiplier is the inverse of the flight time, so 0.5 seconds gives 2; a time of zero
        // or less falls back to 1 and avoids the division.
        SetFloat(SpecialMultiplierParam, properties.TravelTime > 0 ? 1 / properties.TravelTime : 1);
        base.ShowSpecialAnim(properties);
        // An earlier jump has to stop first, or two routines would set the same lift height in
        // turn.
        _jump.Stop();
        _jump = StartRoutine(Jump(properties));
    }

    /// <summary>Puts the capybara back on the ground, however the dive ended.</summary>
    public override void EndSpecialAnim(SpecialProperties properties)
    {
        Land();
        StartRoutine(TakeWeaponLater());
    }

    /// <summary>Ignores effects that would shake the animal.</summary>
    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        // Water counts only if the first extra object is a BiomeType; with no objects, or another
        // type first, the ground impact plays.
        if (effect == EffectType.BombDive)
            (objects is [BiomeType biome, ..] && biome.IsWater() ? _waterImpact : _groundImpact).Begin();
    }

    public override void SetIsOnWater(bool status)
    {
        // The comparison must come before the base call receives the new status, so that the
        // weapon and the trigger change only on a real transition.
        if (status != IsOnWater)
        {
            WeaponObj.SetActive(!status);
            SetTrigger(CancelPassive);
        }

        base.SetIsOnWater(status);
    }

    public void OnStartConjuringPassiveSkillEffect()
    {
        // Entering water or an earlier stop may have left this trigger set, and a pending trigger
        // could cut off the pose that starts below.
        ResetTrigger(CancelPassive);
        PlayState(PassiveStartParam, PassiveLayerIndex);
    }

    public void OnStopConjuringPassiveSkillEffect() => SetTrigger(CancelPassive);

    public void OnStartPassiveSkillEffect()
    {
        _passiveStart.Begin();
        _passiveLoop.Begin();
    }

    public void OnStopPassiveSkillEffect()
    {
        _passiveStart.End();
        _passiveLoop.End();
    }

    public override void ResetState()
    {
        base.ResetState();
        Land();
        OnStopPassiveSkillEffect();
    }

    public override void OnDeath()
    {
        base.OnDeath();
        Land();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _lift = new CharacterLift(this);
        // A radius of 7.5 gives a scale of 7.5 / 5 = 1.5.
        if (_passiveLoop.Exists())
            _passiveLoop.Transform.LocalScale = new Vector3(_passiveSkillProperties.Radius / DrawnRadius);
    }

    protected override void AimSpecial(bool isAiming)
    {
        SetBool(Aiming, isAiming);
        Weapons.EmptyHands(isAiming);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyLongReactionDelay);

    private IEnumerable<Wait> Jump(SpecialProperties properties)
    {
        var viewer = MainPlayer?.Behaviour;
        var isFriendly = viewer.Exists() && Core.RefereeHolder.IsSameTeam(properties.PlayerNetId, viewer.NetId, strongOnly: false);
        // A travel time of zero skips the loop, so the share is never divided by zero. With the
        // default curve and height, half the time gives 1 * 5 = 5 units, and both ends give 0.
        for (var seconds = 0f; seconds < properties.TravelTime; seconds += Runtime.Current.Time.Delta)
        {
            var share = seconds / properties.TravelTime;
            _lift.Height = _jumpInterpolation.Evaluate(share) * _jumpHeight;
            if (_landingHint.Exists())
            {
                _landingHint.ShowCircle(properties.Position, properties.Radius);
                _landingHint.PaintThreat(isFriendly, ThreatColors.Fill(properties.Damage, share), share);
            }

            yield return Wait.EndOfFrame;
        }

        Land();
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }

    /// <summary>Shows the weapon again after a delay, unless the animal swims and needs its hands.</summary>
    private IEnumerable<Wait> TakeWeaponLater()
    {
        yield return Wait.Seconds(SecondsToTakeWeapon);
        // Checked after the wait, so water entered during the delay still keeps the weapon hidden.
        if (!IsOnWater)
            Weapons.ShowWeaponObjectAnimated(delay: 0);
    }

    /// <summary>
    /// Has to bear repeated calls, since EndSpecialAnim can follow a jump that already landed by
    /// itself.
    /// </summary>
    private void Land()
    {
        _jump.Stop();
        _lift.Ground();
        if (_landingHint.Exists())
            _landingHint.Hide();
    }
}
