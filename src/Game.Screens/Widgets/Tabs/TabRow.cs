using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>The tabs of a <see cref="TabBar{T}"/> in a row, with badges for news.</summary>
public sealed partial class TabRow : UiBehaviour
{
    [Bind] public partial IReadOnlyList<Tab> Tabs { get; set; } = [];
}
