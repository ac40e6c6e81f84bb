using Engine.Ui;
using Game.Match.Stickers;

namespace Game.Screens.Matches;

/// <summary>A sticker that a player shows on the landing map.</summary>
public sealed partial class StickerView : UiBehaviour
{
    private const float SecondsToMove = 0.3f;
    private const float SecondsToShow = 1.5f;

    [Part] private Image _background = null!;
    [Part] private Image _picture = null!;

    private Tween _show;

    /// <summary>Shows a sticker. It replaces one that is still visible.</summary>
    public void ShowSticker(StickerViewData sticker)
    {
        _picture.Sprite = sticker.SpriteSticker?.Invoke();
        (_background.Sprite, _background.Color) = (sticker.SpriteBackground, sticker.ColorBackground);
        RectTransform.LocalScale = default;
        _show.Kill();
        _show = Tween.Sequence()
            .Append(RectTransform.TweenScale(1, SecondsToMove).Ease(Ease.OutBack))
            .AppendPause(SecondsToShow)
            .Append(RectTransform.TweenScale(0, SecondsToMove).Ease(Ease.InBack))
            .OnComplete(SceneObject.Destroy)
            .For(this);
    }
}
