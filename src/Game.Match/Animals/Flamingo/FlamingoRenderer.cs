using Engine.Rendering;
using Game.Match.Cameras;
using Game.Match.Inventory;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the flamingo and the dance floor around it.</summary>
public sealed partial class FlamingoRenderer : PosingRenderer
{
    /// <summary>Depth in water in world units; small because of the long legs.</summary>
    private const float WadingDepth = 0.25f;

    private const float SecondsToUnfold = 0.25f;

    [Field] private CameraShakeData? _camShake;

    public override float WaterYOffset => WadingDepth;

    protected override string Pose => QuickImmunityController.Special;

    /// <summary>If the hand was empty, the weapon appears late, because the flamingo first unfolds its wing.</summary>
    public override void ChangeWeapon(InventorySlotType slotType, SceneObject? weapon, Texture? weaponTexture, bool forceCreate)
    {
        var hadNone = CurrentWeaponIndex == 0;
        base.ChangeWeapon(slotType, weapon, weaponTexture, forceCreate);
        if (hadNone && CurrentWeaponIndex != 0)
            Weapons.TakeLate(SecondsToUnfold);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        base.ShowSpecialAnim(properties);
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }
}
