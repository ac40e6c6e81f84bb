using Engine.Rendering;
using Game.Match.Cameras;
using Game.Match.Inventory;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Where the flamingo dances is the dance floor.</summary>
public sealed partial class FlamingoRenderer : PosingRenderer
{
    /// <summary>It has the legs to wade.</summary>
    private const float WadingDepth = 0.25f;

    private const float SecondsToUnfold = 0.25f;

    [Field] private CameraShakeData? _camShake;

    public override float WaterYOffset => WadingDepth;

    protected override string Pose => QuickImmunityController.Special;

    /// <summary>What it takes into an empty wing, it has to unfold it for first.</summary>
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
