using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A row of tabs, one for each page of a <see cref="TabBar{T}"/>, with a badge where something is new.</summary>
public sealed partial class TabRow : UiBehaviour
{
    [Bind] public partial IReadOnlyList<Tab> Tabs { get; set; } = [];
}
