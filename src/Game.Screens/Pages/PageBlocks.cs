using Engine.Ui;
using Game.Screens.Widgets;

namespace Game.Screens.Pages;

/// <summary>A framed group of blocks on a page.</summary>
public sealed partial record PageCard([property: Bind] IReadOnlyList<PageBlock> Blocks);

/// <summary>An element of a card. Blocks lie one below the other.</summary>
public abstract partial record PageBlock;

/// <summary>A paragraph, which may contain text tags.</summary>
/// <param name="Size">Font size in design units.</param>
public sealed partial record PageText([property: Bind] string Text, [property: Bind] float Size, [property: Bind] LayoutAlignment Alignment) : PageBlock;

/// <summary>A heading.</summary>
public sealed partial record PageHeading([property: Bind] string Text, [property: Bind] float Size, [property: Bind] LayoutAlignment Alignment) : PageBlock;

/// <summary>A countdown.</summary>
/// <param name="EndsAt">Its end, in Unix seconds.</param>
public sealed partial record PageCountdown([property: Bind] long EndsAt) : PageBlock;

/// <summary>A horizontal line between two blocks.</summary>
public sealed partial record PageDivider : PageBlock;

/// <summary>A block that can be a link.</summary>
/// <param name="Id">The element's id in the page, by which the game finds it.</param>
public abstract partial record PageTarget(string Id) : PageBlock
{
    /// <summary>The address that a tap opens; empty if the block is no link.</summary>
    [Bind] public partial string Address { get; set; } = "";

    [Bind] public partial bool IsEnabled { get; set; } = true;

    [Bind] public bool CanFollow => IsEnabled && Address.Length > 0;
}

public sealed partial record PageLink(string Id, [property: Bind] string Text, [property: Bind] LayoutAlignment Alignment) : PageTarget(Id);

public sealed partial record PageButton(string Id, [property: Bind] string Text, [property: Bind] PrimaryButtonType Type) : PageTarget(Id);

/// <summary>A picture, which loads after the page.</summary>
/// <param name="Name">The picture's name in the page.</param>
/// <param name="Share">Share of the card's width, from 0 to 1. With 0 the picture has its own width.</param>
public sealed partial record PagePicture(string Id, string Name, [property: Bind] float Share) : PageTarget(Id)
{
    [Bind] public partial MovingPicture? Picture { get; set; }
}
