using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>The canvas on which a page is drawn.</summary>
public sealed partial class PopupCanvas : UiBehaviour
{
    /// <summary>The parent of the page's elements.</summary>
    [Field] public RectTransform Page { get; private set; } = null!;
}
