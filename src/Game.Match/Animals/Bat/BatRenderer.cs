/*
 * Switches the bat's animations, wing particles and weapon between walking and flight.
 * ShowSpecialAnim hides the weapon and starts the wing effect, and EndSpecialAnim reverses this
 * and picks the ending by the name in the properties, which LowFlightController sets to the
 * landing or the bite.
 */
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the bat: it flies with its head low, lands on its feet, and licks its lips after a bite.</summary>
public sealed partial class BatRenderer : CharacterRenderer
{
    private const string Landing = "LowFlight_Land";
    private const string Bite = "LowFlight_Bite";
    private const float SecondsToLand = 0.35f;
    private const float SecondsToSwallow = 0.75f;

    private static readonly AnimatorName Flap = "Flap";
    private static readonly AnimatorName Flutter = "Flutter";

    [Field] private PooledParticleSystem? _flight;
    [Field] private PooledParticleSystem? _bite;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        ForceFollowPlayerRotation = true;
        WeaponObj.SetActive(false);
        PlayState(SpecialParam, SpecialLayerIndex);
        PlayState(Flutter);
        _flight.Begin();
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        ForceFollowPlayerRotation = false;
        PlayState(Flap);
        _flight.End();
        // Only these two names bring the weapon object back, so a new way to end the flight needs
        // a case of its own here.
        switch (properties.Name)
        {
            case Landing:
                PlayState(EndSpecialParam, SpecialLayerIndex);
                Weapons.ShowWeaponObjectAnimated(SecondsToLand);
                break;
            case Bite:
                PlayState(PassiveStartParam, SpecialLayerIndex);
                _bite.Begin();
                Weapons.ShowWeaponObjectAnimated(SecondsToSwallow);
                break;
        }
    }

    public override void ResetState()
    {
        base.ResetState();
        // A reset can come in the middle of a flight, without a call to EndSpecialAnim.
        _flight.End();
    }
}
