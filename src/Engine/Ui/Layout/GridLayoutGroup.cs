/*
 * Measures and places children in a grid of equal cells. Measuring turns the constraint and the
 * number of children into cell counts and these into lengths; the horizontal pass then sets only
 * the widths of the children, and the vertical pass places them on both axes. The width must be
 * final before the height is measured, because a flexible grid derives its rows from it.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>Places children of equal size in rows and columns.</summary>
[Widget("Grid")]
public sealed partial class GridLayoutGroup : LayoutGroup
{
    [Field] public partial Vector2 CellSize { get; set; } = new(100);
    [Field] public partial Vector2 Spacing { get; set; }

    /// <summary>Whether the number of columns or of rows is fixed, or both follow from the available room.</summary>
    [Field] public partial GridConstraint Constraint { get; set; }
    [Field] public partial int ConstraintCount { get; set; } = 2;

    /// <summary>Whether rows or columns are filled first.</summary>
    [Field] public partial Axis StartAxis { get; set; }

    protected override LayoutSize Measure(Axis axis)
    {
        var count = Placed.Count;
        // A flexible grid needs at least one column and prefers a nearly square shape: 10 children
        // ask for 4 columns.
        var (least, best) = (Constraint, axis) switch
        {
            (GridConstraint.FixedColumns, Axis.Horizontal) => (ConstraintCount, ConstraintCount),
            (GridConstraint.FixedRows, Axis.Vertical) => (ConstraintCount, ConstraintCount),
            (GridConstraint.FixedColumns, _) or (GridConstraint.FixedRows, _) => (Divide(count, ConstraintCount), Divide(count, ConstraintCount)),
            (_, Axis.Horizontal) => (1, (int)MathF.Ceiling(MathF.Sqrt(count))),
            _ => (Divide(count, Fitting(Axis.Horizontal)), Divide(count, Fitting(Axis.Horizontal))),
        };
        return new LayoutSize(Length(axis, least), Length(axis, best), -1);
    }

    public override void ApplyLayout(Axis axis)
    {
        // The number of rows depends on the width, so children are placed in the vertical pass; their content needs the width before that.
        if (axis == Axis.Horizontal)
        {
            foreach (var cell in Placed)
                cell.SetPlace(axis, 0, cell.AnchoredPosition.X, CellSize.X);
        }

        if (axis == Axis.Horizontal || Placed.Count == 0)
            return;

        var columns = Constraint switch
        {
            GridConstraint.FixedColumns => ConstraintCount,
            GridConstraint.FixedRows => Divide(Placed.Count, ConstraintCount),
            _ => Fitting(Axis.Horizontal),
        };
        var rows = Constraint switch
        {
            GridConstraint.FixedRows => ConstraintCount,
            GridConstraint.FixedColumns => Divide(Placed.Count, ConstraintCount),
            _ => Fitting(Axis.Vertical),
        };
        var perLine = StartAxis == Axis.Horizontal ? columns : rows;
        // Only occupied cells count for the alignment: 2 children in a grid of 5 columns are
        // aligned as a block 2 cells wide.
        var (usedColumns, usedRows) = StartAxis == Axis.Horizontal
            ? (Math.Min(columns, Placed.Count), Divide(Placed.Count, columns))
            : (Divide(Placed.Count, rows), Math.Min(rows, Placed.Count));
        var left = StartOf(Axis.Horizontal, Length(Axis.Horizontal, usedColumns) - Padding.Sum(Axis.Horizontal));
        var top = StartOf(Axis.Vertical, Length(Axis.Vertical, usedRows) - Padding.Sum(Axis.Vertical));
        for (var i = 0; i < Placed.Count; i++)
        {
            // With 3 cells per line, child 5 goes to column 2, row 1 if rows are filled first, and
            // to column 1, row 2 otherwise.
            var (column, row) = StartAxis == Axis.Horizontal ? (i % perLine, i / perLine) : (i / perLine, i % perLine);
            Put(Placed[i], Axis.Horizontal, left + column * (CellSize.X + Spacing.X), CellSize.X);
            Put(Placed[i], Axis.Vertical, top + row * (CellSize.Y + Spacing.Y), CellSize.Y);
        }
    }

    /// <summary>
    /// The count is used as a divisor, so it must not fall below 1.
    /// </summary>
    partial void OnConstraintCountChanged() => ConstraintCount = Math.Max(1, ConstraintCount);

    /// <summary>
    /// Spacing lies only between cells: 3 cells of 100 with spacing 10 take 320, plus the padding.
    /// </summary>
    private float Length(Axis axis, int cells) =>
        Padding.Sum(axis) + cells * (CellSize + Spacing)[(int)axis] - (cells > 0 ? Spacing[(int)axis] : 0);

    private int Fitting(Axis axis)
    {
        var step = (CellSize + Spacing)[(int)axis];
        if (step <= 0)
            return Math.Max(1, Placed.Count);

        // One spacing is added because the last cell has none after it, and the small extra
        // absorbs rounding errors: a room of 320 with cells of 100 and spacing 10 gives 330 / 110,
        // so 3 cells.
        var fitting = (RectTransform.Size[(int)axis] - Padding.Sum(axis) + Spacing[(int)axis] + 0.001f) / step;
        return (int)Math.Clamp(fitting, 1, Math.Max(1, Placed.Count));
    }

    /// <summary>
    /// Rounds up, so that an incomplete line counts: 7 by 3 gives 3.
    /// </summary>
    private static int Divide(int count, int by) => (count + by - 1) / by;
}
