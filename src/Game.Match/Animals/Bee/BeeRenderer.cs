using Engine.Animation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the bee: it lifts the honeycomb while aiming, and slams it down.</summary>
public sealed partial class BeeRenderer : CarryingRenderer
{
    private const float SecondsWithoutWeapons = 0.7f;

    private static readonly AnimatorName ActiveStart = "ActiveStart";

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
        WeaponObj.SetActive(false);
        PlayState(ActiveStart, SpecialLayerIndex);
        Weapons.ShowWeaponObjectAnimated(SecondsWithoutWeapons);
    }
}
