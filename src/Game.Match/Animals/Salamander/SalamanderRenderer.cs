/*
 * Hides the weapon when the egg special is shown and brings it back after 0.7 seconds, while the
 * base class plays the animation.
 */
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the salamander: it puts its weapon away while it lays an egg.</summary>
public sealed partial class SalamanderRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapon = 0.7f;

    private Tween _takesWeapon;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != "EggLandmineSpecial")
            return;

        WeaponObj.SetActive(false);
        // An older tween left running would bring the weapon back too early when specials follow
        // each other quickly.
        _takesWeapon.Kill();
        _takesWeapon = Tween.After(SecondsToTakeWeapon, () => WeaponObj.SetActive(true)).For(Transform);
        base.ShowSpecialAnim(properties);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);
}
