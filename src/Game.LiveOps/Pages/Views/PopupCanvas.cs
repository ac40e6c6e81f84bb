using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>Where pages are drawn.</summary>
public sealed partial class PopupCanvas : UiBehaviour
{
    /// <summary>Holds all elements of the page.</summary>
    [Field] public RectTransform Page { get; private set; } = null!;
}
