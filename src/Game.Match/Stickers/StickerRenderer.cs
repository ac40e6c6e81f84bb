using System.Numerics;
using Engine.Ui;
using Game.Match.Simulation;

namespace Game.Match.Stickers;

/// <summary>Draws a speech bubble with a sticker.</summary>
public sealed partial class StickerRenderer : BaseRenderer
{
    private const float PopSeconds = 0.3f;
    private const float FadeSeconds = 0.15f;

    /// <summary>The part that is animated when the sticker appears.</summary>
    [Field] private Transform _bubble = null!;

    [Field] private SpriteRenderer _background = null!;
    [Field] private SpriteRenderer _picture = null!;

    private Tween? _leaving;

    public void Show(in StickerViewData sticker, float seconds)
    {
        _leaving?.Kill();
        SceneObject.SetActive(true);
        _background.Sprite = sticker.SpriteBackground;
        _background.Color = sticker.ColorBackground;
        _picture.Sprite = sticker.SpriteSticker?.Invoke();
        _bubble.LocalScale = default;
        _bubble.TweenScale(1, PopSeconds).Ease(Ease.OutBack);
        _leaving = _bubble.TweenScale(0, FadeSeconds).Delay(seconds).OnComplete(Hide);
    }

    /// <summary>Removes the bubble at once, also before its time is over.</summary>
    public void Hide()
    {
        _leaving?.Kill();
        SceneObject.SetActive(false);
    }
}
