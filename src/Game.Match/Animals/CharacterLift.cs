using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Raises an animal's model above its player's position, together with the labels above its head.</summary>
internal sealed class CharacterLift(CharacterRenderer animal)
{
    private readonly Vector3 _label = animal.PlayerUITransform.LocalPosition;
    private readonly Vector3 _sticker = animal.StickerUITransform.LocalPosition;
    private Tween _tween;

    public float Height
    {
        get;
        set
        {
            field = value;
            var way = Vector3.UnitY * value;
            animal.CharacterModel.LocalPosition = animal.CharacterModel.LocalPosition with { Y = value };
            animal.PlayerUITransform.LocalPosition = _label + way;
            animal.StickerUITransform.LocalPosition = _sticker + way;
        }
    }

    /// <summary>Moves the model to a height, starting at its present one. Replaces a movement that is still running.</summary>
    public Tween MoveTo(float height, float seconds, Ease ease = Ease.Linear)
    {
        _tween.Kill();
        return _tween = Tween.Value(Height, height, seconds, SetHeight).Ease(ease).For(animal.CharacterModel);
    }

    /// <summary>Puts the model on the ground at once.</summary>
    public void Ground()
    {
        _tween.Kill();
        Height = 0;
    }

    private void SetHeight(float height) => Height = height;
}
