using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Darkens the ends of a scroll area behind which there is more content.</summary>
public sealed partial class VerticalScrollGradient : UiBehaviour
{
    [Part] private Graphic? _topGradient;
    [Part] private Graphic? _bottomGradient;
    [Field] private float _maxOpacity = 1;

    /// <summary>The distance in design units that has to be scrolled for the full darkness.</summary>
    [Field] private float _scrolledDistanceToSetShadowToMaxOpacity = 10;

    /// <summary>Begins without shades: a list that a binding has shown is drawn before the next update.</summary>
    protected override void Awake()
    {
        Shade(_topGradient, 0);
        Shade(_bottomGradient, 0);
    }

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
