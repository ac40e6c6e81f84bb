using System.Numerics;
using Engine.Rendering;
using Game.Match.Inventory;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the giraffe. During its special, its neck grows by half of its height.</summary>
public sealed partial class GiraffeRenderer : PosingRenderer
{
    private const float SecondsToStretch = 0.3f;
    private const float SecondsToReach = 0.3f;

    /// <summary>Increase in height of the head and of the labels above it, in world units.</summary>
    [Field] private float _growth = 0.6f;

    protected override string Pose => WideRangeController.Special;

    protected override bool HoldsWeapons => true;

    /// <summary>A new weapon appears late, because it has a long way to the hand.</summary>
    public override void ChangeWeapon(InventorySlotType slotType, SceneObject? weapon, Texture? weaponTexture, bool forceCreate)
    {
        base.ChangeWeapon(slotType, weapon, weaponTexture, forceCreate);
        if (forceCreate)
            Weapons.TakeLate(SecondsToReach);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (!IsPosing)
            Lift(_growth);

        base.ShowSpecialAnim(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (IsPosing)
            Lift(-_growth);

        base.EndSpecialAnim(properties);
    }

    public override void ResetState()
    {
        if (IsPosing)
            Lift(-_growth);

        base.ResetState();
    }

    private void Lift(float height)
    {
        foreach (var sign in (ReadOnlySpan<Transform>)[PlayerUITransform, StickerUITransform])
        {
            Tween.Kill(sign, complete: true);
            sign.TweenLocalMove(sign.LocalPosition + height * Vector3.UnitY, SecondsToStretch);
        }
    }
}
