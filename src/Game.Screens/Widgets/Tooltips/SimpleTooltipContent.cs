using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A heading and a text, to stand in a balloon.</summary>
public sealed partial class SimpleTooltipContent : UiBehaviour
{
    /// <summary>In the player's language; shown in capitals.</summary>
    [Bind] public partial string Title { get; set; } = "";

    [Bind] public partial string Content { get; set; } = "";

    [Bind] public string Heading => Title.ToUpperInvariant();
}
