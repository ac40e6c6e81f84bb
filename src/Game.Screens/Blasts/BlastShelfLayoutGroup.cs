using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Blasts;

/// <summary>One row of a shelf, on which ducks stand in the columns of their slots. Every second row is shifted sideways.</summary>
public sealed partial class BlastShelfLayoutGroup : LayoutGroup
{
    /// <summary>Column and row of each slot. A shelf fills from its middle.</summary>
    private static readonly (int Column, int Row)[] Places =
    [
        (3, 2), (3, 1), (2, 1), (4, 1), (4, 2), (2, 2), (3, 0),
        (3, 3), (2, 3), (4, 0), (5, 2), (1, 1), (4, 3), (2, 0),
        (1, 2), (5, 1), (0, 2), (1, 3), (1, 0), (6, 1), (5, 0),
        (0, 1), (5, 3), (6, 2), (0, 0), (0, 3), (6, 0), (6, 3),
    ];

    private const int Columns = 7, Middle = 3;

    [Field] public partial Vector2 CellSize { get; set; }
    [Field] public partial float RowOffset { get; set; } = 50;

    /// <summary>The largest gap between two ducks of a row.</summary>
    [Field] public partial float WidestGap { get; set; } = 130;

    /// <summary>The number of ducks on the whole shelf. Fewer ducks stand farther apart.</summary>
    [Field] public partial int Count { get; set; }

    /// <summary>The number of the row, from 0 for the farthest.</summary>
    [Field] public int Row { get; private set; }

    /// <returns>None for a slot that does not fit onto a shelf.</returns>
    public static int? FindRow(int slot) => slot >= 0 && slot < Places.Length ? Places[slot].Row : null;

    public override void ApplyLayout(Axis axis)
    {
        var used = Places.Take(Count).Select(static place => Math.Abs(place.Column - Middle)).DefaultIfEmpty().Max() * 2 + 1;
        var step = CellSize.X + Math.Clamp((RectTransform.Size.X - used * CellSize.X) / (used + 1), 0, WidestGap);
        var start = (RectTransform.Size.X - Columns * CellSize.X - (Columns - 1) * (step - CellSize.X) + (Row % 2 != 0 ? RowOffset : -RowOffset)) / 2;
        foreach (var child in Placed)
        {
            if (child.GetComponent<DuckView>() is not { } duck || FindRow(duck.SlotId) is null)
                continue;

            if (axis == Axis.Horizontal)
                Put(child, axis, start + Places[duck.SlotId].Column * step, CellSize.X);
            else
                Put(child, axis, 0, CellSize.Y);
        }
    }

    protected override LayoutSize Measure(Axis axis) => LayoutSize.None;
}
