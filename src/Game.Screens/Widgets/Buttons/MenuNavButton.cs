using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A button in the navigation bar of the menus: <c>&lt;MenuNavButton icon="shop" text="shop" isHighlighted="{IsShop}"/&gt;</c>.</summary>
public sealed partial class MenuNavButton : Button
{
    [Bind] public partial bool IsHighlighted { get; set; }

    /// <summary>Highlights the button on all pages.</summary>
    [Field] public partial bool AlwaysHighlight { get; set; }

    [Bind] public bool StandsOut => IsHighlighted || AlwaysHighlight;

    public void SetHighlight(bool shouldHighlight) => IsHighlighted = shouldHighlight;
}
