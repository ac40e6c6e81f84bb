using System.Numerics;
using Engine.Ui;
using Game.Screens.Widgets;

namespace Game.Screens.Navigation;

/// <summary>Base class of the views of menu screens and popups.</summary>
public abstract partial class FramedView : CanvasView
{
    [Handler] private void Back() => Controller?.BackViewController();
}

/// <summary>The frame that all menu screens share: a background, a title and a back button.</summary>
public partial class MenuView : FramedView
{
    private const float Gap = 40;
    private const float WidthOfWayBack = 170;

    [Part] private Text _title = null!;

    [Bind] public partial PanelLook? Background { get; set; }

    /// <summary>Centres the title. A wide wallet moves it to the left, or hides it where no room is left.</summary>
    /// <param name="walletWidth">Width that the wallet covers from the right edge, in design units.</param>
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
public partial class PopupView : FramedView, IShapeObserver, IEnlarging
{
    /// <summary>Greatest share of the window's width that the box fills by growing. The rest is for the cross at its corner.</summary>
    private const float MostWidth = 0.9f;

    [Part] private RectTransform? _frame;

    /// <summary>The size of the box, in design units.</summary>
    [Bind] public partial Vector2 Size { get; set; } = new(1100, 860);

    /// <summary>Whether the player has to choose one of the buttons; the popup has no cross to close it.</summary>
    [Bind] public partial bool IsModal { get; set; }

    /// <summary>Whether a tap beside the box closes the popup, too.</summary>
    [Bind] public partial bool ClosesBeside { get; set; }

    public float Scale => _frame.Exists() ? _frame.LocalScale.X : 1;

    /// <summary>Raised when the player taps beside the box.</summary>
    [Field] public ObjectEvent OnTapBeside { get; private set; } = new();

    /// <summary>Enlarges the box in square and upright windows, where the design is as wide as the window and its texts are small.</summary>
    public void OnShapeChanged()
    {
        // The shape is reported before the template's parts are connected.
        if (!_frame.Exists())
            return;

        _frame.LocalScale = new Vector3(FindScale(RectTransform.Size, Size.X));
    }

    /// <summary>Finds the scale at which a box of the given width is legible in a window, whose size is in design units.</summary>
    internal static float FindScale(Vector2 window, float width) => ScreenScale.FindGrowth(window, width / MostWidth);

    protected override void Awake() => OnShapeChanged();

    partial void OnSizeChanged() => OnShapeChanged();

    [Handler]
    private void TapBeside()
    {
        OnTapBeside.Invoke();
        Controller?.BackViewController();
    }
}
