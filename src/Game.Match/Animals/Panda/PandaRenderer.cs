/*
 * Drives the panda's shot and special animations. A special hides the weapons for a moment through
 * a single routine, while the grass effect and the camera shake follow only when its name is
 * EatGrass.
 */
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the panda: it sits down and eats a bush.</summary>
public sealed partial class PandaRenderer : CharacterRenderer
{
    private const string EatGrass = "EatGrass";
    private const float SecondsToTakeWeapons = 0.8f;
    private const float ThirdWeaponPace = 1.5f;

    [Field] private PooledParticleSystem? _grass;
    [Field] private CameraShakeData? _camShake;

    private Routine _meal;

    public override void ShowShootAnim()
    {
        base.ShowShootAnim();
        // Written on every shot, so the faster pace of weapon index 3 does not linger after a
        // switch.
        SetFloat(WeaponMultiplierParam, CurrentWeaponIndex == 3 ? ThirdWeaponPace : 1);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        base.ShowSpecialAnim(properties);
        // A call during a running meal does not prolong it.
        if (!_meal.IsRunning)
            _meal = StartRoutine(Eat());

        if (properties.Name != EatGrass)
            return;

        _grass.Begin();
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }

    private IEnumerable<Wait> Eat()
    {
        Weapons.ForceHideAllWeapons();
        yield return Wait.Seconds(SecondsToTakeWeapons);
        Weapons.ShowAllWeapons();
    }
}
