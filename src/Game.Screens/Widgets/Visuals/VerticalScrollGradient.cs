using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Darkens the ends of a window behind which more can be scrolled to.</summary>
public sealed partial class VerticalScrollGradient : UiBehaviour
{
    [Part] private Graphic? _topGradient;
    [Part] private Graphic? _bottomGradient;
    [Field] private float _maxOpacity = 1;

    /// <summary>How far the content has to be scrolled for the full shade.</summary>
    [Field] private float _scrolledDistanceToSetShadowToMaxOpacity = 10;

    protected override void LateUpdate()
    {
        if (GetComponent<ScrollRect>() is not { } scroll || !scroll.Content.Exists())
            return;

        var above = scroll.Content.AnchoredPosition.Y;
        Shade(_topGradient, above);
        Shade(_bottomGradient, scroll.Content.Size.Y - above - scroll.Viewport.Size.Y);
    }

    private void Shade(Graphic? gradient, float hidden)
    {
        if (!gradient.Exists())
            return;

        var alpha = Math.Clamp(_maxOpacity * MathF.Max(hidden, 0) / _scrolledDistanceToSetShadowToMaxOpacity, 0, 1);
        if (gradient.Color.A != alpha)
            gradient.Color = gradient.Color with { A = alpha };
    }
}
