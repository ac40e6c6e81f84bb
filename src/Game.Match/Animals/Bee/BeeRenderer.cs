using Engine.Animation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The bee carries the honeycomb to where it aims, and slams it down there.</summary>
public sealed partial class BeeRenderer : CarryingRenderer
{
    private const float SecondsWithoutWeapons = 0.7f;

    private static readonly AnimatorName ActiveStart = "ActiveStart";

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        AimSpecial(false);
        WeaponObj.SetActive(false);
        PlayState(ActiveStart, SpecialLayerIndex);
        Weapons.ShowWeaponObjectAnimated(SecondsWithoutWeapons);
    }
}
