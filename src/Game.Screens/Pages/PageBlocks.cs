using Engine.Ui;
using Game.Screens.Widgets;

namespace Game.Screens.Pages;

/// <summary>What belongs together on a page, in a frame of its own.</summary>
public sealed partial record PageCard([property: Bind] IReadOnlyList<PageBlock> Blocks);

/// <summary>One of the things that a page shows one below the other.</summary>
public abstract partial record PageBlock;

/// <summary>A paragraph, with the tags of texts.</summary>
/// <param name="Size">Of its letters, in design units.</param>
public sealed partial record PageText([property: Bind] string Text, [property: Bind] float Size, [property: Bind] LayoutAlignment Alignment) : PageBlock;

/// <summary>A paragraph that stands above others.</summary>
public sealed partial record PageHeading([property: Bind] string Text, [property: Bind] float Size, [property: Bind] LayoutAlignment Alignment) : PageBlock;

/// <summary>The time until a moment.</summary>
/// <param name="EndsAt">In Unix seconds.</param>
public sealed partial record PageCountdown([property: Bind] long EndsAt) : PageBlock;

/// <summary>A line between what stands above and below.</summary>
public sealed partial record PageDivider : PageBlock;

/// <summary>Something that can lead elsewhere.</summary>
/// <param name="Id">By which the game finds it.</param>
public abstract partial record PageTarget(string Id) : PageBlock
{
    /// <summary>Where a tap leads; nowhere if it is empty.</summary>
    [Bind] public partial string Address { get; set; } = "";

    [Bind] public partial bool IsEnabled { get; set; } = true;

    [Bind] public bool CanFollow => IsEnabled && Address.Length > 0;
}

public sealed partial record PageLink(string Id, [property: Bind] string Text, [property: Bind] LayoutAlignment Alignment) : PageTarget(Id);

public sealed partial record PageButton(string Id, [property: Bind] string Text, [property: Bind] PrimaryButtonType Type) : PageTarget(Id);

/// <summary>A picture, which comes later than the page.</summary>
/// <param name="Name">By which the page knows it.</param>
/// <param name="Share">The part of the width that it takes; 0 leaves that to the picture.</param>
public sealed partial record PagePicture(string Id, string Name, [property: Bind] float Share) : PageTarget(Id)
{
    [Bind] public partial MovingPicture? Picture { get; set; }
}
