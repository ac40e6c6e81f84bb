using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Shop;

/// <summary>The shop, whose cards lie in columns side by side.</summary>
public sealed partial class ShopView : MenuView
{
    private const float MinScrollDuration = 0.3f;
    private const float MaxScrollDuration = 2;
    private const float Tolerance = 1;

    private const float SecondsToTab = 0.3f;

    [Part] private List _shelf = null!;
    [Part] private List _tabs = null!;

    private float _rest;

    /// <summary>Whether the player has scrolled the shop since its last automatic scrolling.</summary>
    public bool WasMoved => !_shelf.Scroller.IsJumping && MathF.Abs(_shelf.Scroller.ScrollPosition - _rest) > Tolerance;

    /// <summary>Scrolls the sidebar to the button of a section.</summary>
    public void ShowTab(int place, int count)
    {
        var scroller = _tabs.Scroller;
        if (place < 0 || scroller.ScrollSize <= 0)
            return;

        var (start, end) = scroller.GetCellEdges(place);
        if (start < scroller.ScrollPosition || end > scroller.ScrollPosition + scroller.ContentLength - scroller.ScrollSize)
            scroller.JumpToPosition(place < count / 2 ? 0 : scroller.ScrollSize, Ease.InSine, SecondsToTab);
    }

    /// <summary>Scrolls a column to the left edge.</summary>
    public void ScrollTo(ShopColumn column, bool isAnimated)
    {
        if (_shelf.FindPlace(column) is { } place)
            ScrollTo(place - _shelf.Scroller.Padding.Left, isAnimated);
    }

    /// <summary>Scrolls to the beginning.</summary>
    public void Rewind() => ScrollTo(0, isAnimated: false);

    private void ScrollTo(float place, bool isAnimated)
    {
        var scroller = _shelf.Scroller;
        _rest = Math.Clamp(place, 0, scroller.ScrollSize);
        var way = MathF.Abs(_rest - scroller.ScrollPosition) / MathF.Max(1, scroller.ContentLength);
        scroller.JumpToPosition(_rest, Ease.InSine, isAnimated ? Math.Clamp(2 * way, MinScrollDuration, MaxScrollDuration) : 0);
    }
}
