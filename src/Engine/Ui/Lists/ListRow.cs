/*
 * Shows one line of a list by placing cells side by side, one for each item. List calls Show when
 * it supplies a row to the scroller or refreshes the visible ones, and the row keeps its cells for
 * later lines of the same kind. List then compares MeasureLength with the length stored in the
 * line, to notice elements that have grown or shrunk.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>One line of a list, with its elements side by side.</summary>
internal sealed partial class ListRow : ScrollerCellView
{
    private readonly List<Cell> _cells = [];

    private object? _first;

    /// <summary>The first item of the line.</summary>
    public override object? Shown => _first;

    public void Show(List list, ListLine line, IReadOnlyList<object?> items)
    {
        _first = items[line.First];
        // With three columns and two items this is 0.5, so the items take columns 0.5 and 1.5.
        var before = list.Scroller.CentersFew ? (list.ColumnsOf(line.Kind) - line.Count) / 2f : 0;
        for (var i = 0; i < line.Count; i++)
        {
            if (i == _cells.Count)
                _cells.Add(list.CreateCell(line.Kind, SceneObject));

            Place(_cells[i], list, i + before);
            _cells[i].Show(items[line.First + i]);
            // Only lines sized by their content have a length; the layout runs now so that
            // MeasureLength reads the new item's size.
            if (line.Length != null)
                LayoutSystem.RebuildNow((RectTransform)_cells[i].SceneObject.Transform);
        }

        for (var i = line.Count; i < _cells.Count; i++)
            _cells[i].Rest();
    }

    /// <summary>The present length of the longest element.</summary>
    public float MeasureLength(List list)
    {
        var length = 0f;
        foreach (var cell in _cells)
        {
            // Resting cells can still have the size of an earlier item.
            if (cell.SceneObject.ActiveSelf)
                length = MathF.Max(length, ((RectTransform)cell.SceneObject.Transform).Size[(int)list.Scroller.ScrollDirection]);
        }

        return length;
    }

    /// <summary>
    /// The index runs on from row to row, so elements are numbered across the whole window.
    /// </summary>
    public void Enter(ref int index)
    {
        foreach (var cell in _cells)
        {
            if (cell.SceneObject.ActiveSelf)
                cell.Enter(index++);
        }
    }

    protected override void OnDisable()
    {
        foreach (var cell in _cells)
            cell.Rest();
    }

    /// <summary>Places an element in its column; a fractional column lies between two of them.</summary>
    public static void Place(Cell cell, List list, float column)
    {
        var element = (RectTransform)cell.SceneObject.Transform;
        var (across, columns) = ((int)list.Across, list.ColumnsOf(cell.Kind));
        var gap = list.Spacing[across];
        var (min, max, position, size) = (new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, element.SizeDelta);
        if (list.Spans(cell.Kind))
        {
            var (start, end) = (column / columns, (column + 1) / columns);
            (min[across], max[across]) = (start, end);
            // Columns share the gaps equally: with three columns and a gap of 12, each element is
            // 8 narrower than a third and shifts by -4, 0 or 4, so the outer ones meet the edges.
            size[across] = -gap * (columns - 1) / columns;
            position[across] = gap * ((start + end) / 2 - 0.5f);
        }
        else
        {
            var middle = (column + 0.5f) / columns;
            min[across] = max[across] = middle;
            position[across] = gap * (middle - 0.5f);
            cell.Scale = list.ScaleOf(cell.Kind);
        }

        (element.AnchorMin, element.AnchorMax, element.Pivot) = (min, max, new Vector2(0.5f));
        (element.SizeDelta, element.AnchoredPosition) = (size, position);
    }
}
