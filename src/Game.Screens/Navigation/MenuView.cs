using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>What screens of the menus and popups have in common.</summary>
public abstract partial class FramedView : CanvasView
{
    [Handler] private void Back() => Controller?.BackViewController();
}

/// <summary>The frame that all screens of the menus share: a background, a title and a way back.</summary>
public partial class MenuView : FramedView
{
    private const float Gap = 40;
    private const float WidthOfWayBack = 170;

    [Part] private Text _title = null!;

    [Bind] public partial PanelLook? Background { get; set; }

    /// <summary>Keeps the title in the middle, or where a long wallet leaves room for it, if anywhere.</summary>
    /// <param name="walletWidth">How far the wallet reaches into the screen from the right.</param>
    internal void MakeRoom(float walletWidth)
    {
        var (middle, half) = (RectTransform.Size.X / 2, _title.Layout.Size.X / 2);
        var place = MathF.Min(0, middle - walletWidth - Gap - half);
        _title.Enabled = middle + place - half > WidthOfWayBack;
        if (_title.RectTransform.AnchoredPosition is var old && old.X != place)
            _title.RectTransform.AnchoredPosition = old with { X = place };
    }
}

/// <summary>The frame that all popups share: a box with a title over a darkened screen.</summary>
public partial class PopupView : FramedView
{
    /// <summary>The size of the box.</summary>
    [Bind] public partial Vector2 Size { get; set; } = new(1100, 860);

    /// <summary>The player has to choose something; there is no cross to close it.</summary>
    [Bind] public partial bool IsModal { get; set; }

    /// <summary>A tap beside the box closes it, too.</summary>
    [Bind] public partial bool ClosesBeside { get; set; }

    /// <summary>The player closes it that way.</summary>
    [Field] public ObjectEvent OnTapBeside { get; private set; } = new();

    [Handler]
    private void TapBeside()
    {
        OnTapBeside.Invoke();
        Controller?.BackViewController();
    }
}
