using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>The content of a tooltip: a heading and a text.</summary>
public sealed partial class SimpleTooltipContent : UiBehaviour
{
    /// <summary>The heading in the player's language. It shows in capitals.</summary>
    [Bind] public partial string Title { get; set; } = "";

    [Bind] public partial string Content { get; set; } = "";

    [Bind] public string Heading => Title.ToUpperInvariant();
}
