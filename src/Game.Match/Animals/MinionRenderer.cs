using System.Numerics;
using Engine.Rendering;
using Game.Match.Inventory;

namespace Game.Match.Animals;

/// <summary>Shows a minion: a small animal that holds no weapons and is squashed briefly when it receives an order.</summary>
public partial class MinionRenderer : CharacterRenderer
{
    private const float SecondsToRise = 0.3f;
    private const float SecondsToVanish = 0.25f;

    [Field] private float _size = 0.55f;

    /// <summary>Height above the ground, in world units.</summary>
    [Field] private float _altitude;

    private Tween _scaling;

    public override void ChangeWeapon(InventorySlotType slotType, SceneObject? weapon, Texture? weaponTexture, bool forceCreate)
    {
    }

    public override void ShowShootAnim() => PlayState(FirstWeaponParam, ShootingLayerIndex);

    public override void OnStartMeleeAttack() => ShowShootAnim();

    public override void OnFinishMeleeAttack()
    {
    }

    /// <summary>Shrinks the minion until it is gone, then calls <paramref name="onGone"/>.</summary>
    public void Vanish(Action onGone)
    {
        _scaling.Kill();
        _scaling = CharacterModel.TweenScale(Vector3.Zero, SecondsToVanish).Ease(Ease.InBack).For(CharacterModel).OnComplete(onGone);
    }

    public override void ResetState()
    {
        base.ResetState();
        _scaling.Kill();
        CharacterModel.LocalScale = new Vector3(_size);
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        (CharacterModel.LocalScale, CharacterModel.LocalPosition) = (new Vector3(_size), new Vector3(0, _altitude, 0));
        foreach (var anchor in (Transform[])[StickerUITransform, PlayerUITransform, FaceUITransform])
            anchor.LocalPosition = anchor.LocalPosition with { Y = anchor.LocalPosition.Y * _size + _altitude };
    }

    /// <summary>Squashes the minion briefly.</summary>
    public void Squash(float seconds = 0.12f)
    {
        _scaling.Kill();
        _scaling = Tween.Sequence()
            .Append(CharacterModel.TweenScale(new Vector3(1.15f, 0.6f, 1.15f) * _size, seconds))
            .Append(CharacterModel.TweenScale(_size, SecondsToRise).Ease(Ease.OutBack))
            .For(CharacterModel);
    }
}
