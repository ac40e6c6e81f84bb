/*
 * Animates the lion's roar, its weapon in hand and its rage effect. ShowSpecialAnim hides the
 * weapon and plays the intake of breath; EndSpecialAnim brings the weapon back after a delay and,
 * unless the roar was cut short, raises ActiveCallback and plays the roar. Both ignore specials
 * with other names.
 */
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the lion: it breathes in and roars.</summary>
public sealed partial class LionRenderer : CharacterRenderer
{
    private const string Roar = "RoarGun";
    private const float SecondsOfRoar = 0.5f;
    private const float SecondWeaponPace = 1.5f;

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _rage;

    /// <summary>Raised for further effects of the animal.</summary>
    public event Action<SpecialProperties>? ActiveCallback;

    public override void ShowShootAnim()
    {
        base.ShowShootAnim();
        // Set on each shot, because the factor would otherwise stay at 1.5 after a switch from the
        // weapon with index 2.
        SetFloat(WeaponMultiplierParam, CurrentWeaponIndex == 2 ? SecondWeaponPace : 1);
    }

    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        base.StartEffect(effect, durationInSeconds, objects);
        if (effect == EffectType.Rage)
            _rage.Begin();
    }

    public override void StopEffect(EffectType effect, params object[] objects)
    {
        base.StopEffect(effect, objects);
        if (effect == EffectType.Rage)
            _rage.End();
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Roar)
            return;

        WeaponObj.SetActive(false);
        PlayState(SpecialParam, SpecialLayerIndex);
    }

    /// <summary>A negative duration means that the lion was knocked down, which ends the roar early.</summary>
    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Roar)
            return;

        // Comes before the check for an early end, as the weapon was hidden at the start and must
        // return in both cases.
        StartRoutine(TakeWeapon());
        if (properties.Duration < 0)
            return;

        ActiveCallback?.Invoke(properties);
        PlayState(EndSpecialParam, SpecialLayerIndex);
        // Only the player who controls this lion feels the shake.
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private IEnumerable<Wait> TakeWeapon()
    {
        yield return Wait.Seconds(SecondsOfRoar);
        WeaponObj.SetActive(true);
    }
}
