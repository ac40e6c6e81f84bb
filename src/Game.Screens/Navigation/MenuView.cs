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
    [Bind] public partial PanelLook? Background { get; set; }
}

/// <summary>The frame that all popups share: a box with a title over a darkened screen.</summary>
public partial class PopupView : FramedView
{
    /// <summary>The size of the box.</summary>
    [Bind] public partial Vector2 Size { get; set; } = new(1100, 860);

    /// <summary>The player has to choose something; there is no cross to close it.</summary>
    [Bind] public partial bool IsModal { get; set; }
}
