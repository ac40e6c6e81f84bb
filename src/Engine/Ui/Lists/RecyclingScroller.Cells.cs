/*
 * Fills the scrolling window with cells. ReadRows asks the source for each row's length and stores
 * running end positions in _ends, by which Refresh finds the rows at the window's edges. Cells
 * move between _active, kept in row order, and _resting, from which GetCellView takes them again.
 * A reload runs ReadRows, then sets ScrollPosition, which calls Refresh, and finally calls
 * SwitchOff for the cells that nobody took.
 */
using System.Numerics;

namespace Engine.Ui;

public sealed partial class RecyclingScroller
{
    /// <summary>
    /// Blocks nested calls, for example from a source that sets ScrollPosition in GetCellView,
    /// since they would change _active during the loop.
    /// </summary>
    private bool _refreshing;

    private float WindowLength => ScrollRect.Viewport.Size[(int)ScrollDirection];
    private float End => Padding.Sum(ScrollDirection) - Padding.Start(ScrollDirection);

    /// <remarks>Cells stay active until it is clear which are no longer needed, so that components in them are not reset.</remarks>
    private void ReadRows()
    {
        RestAll();
        _ends.Clear();
        _hasRows = _source.Exists();
        var count = _source.Exists() ? _source.GetNumberOfCells(this) : 0;
        var end = Padding.Start(ScrollDirection);
        for (var i = 0; i < count; i++)
        {
            // With a start padding of 10, spacing 5 and rows of 20 and 30, the ends are 30 and 65.
            end += (i > 0 ? Spacing : 0) + _source!.GetCellViewSize(this, i);
            _ends.Add(end);
        }

        // ContentLength reads _ends, so this must follow the loop. A window of 200 and content of
        // 100 give a lead of 50.
        _lead = CentersFew && count > 0 ? MathF.Max(0, (WindowLength - ContentLength) / 2) : 0;
        for (var i = 0; _lead > 0 && i < count; i++)
            _ends[i] += _lead;

        var content = Content;
        content.Anchor = new Anchor(
            new Vector2(0, ScrollDirection == Axis.Vertical ? 1 : 0), new Vector2(ScrollDirection == Axis.Vertical ? 1 : 0, 1), new Vector2(0, 1));
        content.SetSize(ScrollDirection, ContentLength);
    }

    /// <summary>Updates the cells for the present position of the window.</summary>
    private void Refresh()
    {
        if (_refreshing || !_hasRows)
            return;

        _refreshing = true;
        var position = ScrollPosition;
        try
        {
            // If rows 5 to 9 are visible, offsets of -1 and 1 keep 4 to 10. Without rows, last is
            // below zero and nothing is shown.
            var first = Math.Max(0, GetCellIndexAt(position) + RecycleStartOffset);
            var last = Math.Min(_ends.Count - 1, GetCellIndexAt(position + WindowLength) + RecycleEndOffset);
            RestOutside(first, last);
            for (var i = first; i <= last; i++)
                Show(i, i - first);
        }
        finally
        {
            // A row that fails must not end the whole list.
            _refreshing = false;
        }

        // _lastPosition starts as NaN, which equals nothing, so the first refresh always raises
        // Scrolled.
        if (position == _lastPosition)
            return;

        _lastPosition = position;
        Scrolled?.Invoke(this, ScrollRect.NormalizedPosition, position);
    }

    private void Show(int dataIndex, int place)
    {
        if (place < _active.Count && _active[place].DataIndex == dataIndex)
            return;

        var cell = _source!.GetCellView(this, dataIndex, place);
        cell.DataIndex = dataIndex;
        _active.Insert(place, cell);
        Place(cell.RectTransform, dataIndex);
    }

    private void Place(RectTransform cell, int dataIndex)
    {
        var start = GetPositionOf(dataIndex);
        var length = _ends[dataIndex] - start;
        var isColumn = ScrollDirection == Axis.Vertical;
        cell.Anchor = isColumn ? new Anchor(new Vector2(0, 1), Vector2.One, new Vector2(0.5f, 1)) : new Anchor(Vector2.Zero, new Vector2(0, 1), new Vector2(0, 0.5f));
        // Both anchors lie on the content's top edge, so a row from 35 to 65 gets insets of 35 and
        // -65.
        cell.Insets = isColumn
            ? new Padding(Padding.Left, Padding.Right, start, -start - length)
            : new Padding(start, -start - length, Padding.Top, Padding.Bottom);
    }

    private void RestOutside(int first, int last)
    {
        for (var i = _active.Count - 1; i >= 0; i--)
        {
            if (_active[i].DataIndex < first || _active[i].DataIndex > last)
                SwitchOff(Rest(i));
        }
    }

    private void RestAll()
    {
        for (var i = _active.Count - 1; i >= 0; i--)
            Rest(i);
    }

    private ScrollerCellView Rest(int index)
    {
        var cell = _active[index];
        _active.RemoveAt(index);
        // A destroyed cell leaves _active but must not be offered for reuse.
        if (cell.Exists())
        {
            cell.DataIndex = -1;
            _resting.Add(cell);
        }

        return cell;
    }

    private void SwitchOff()
    {
        foreach (var cell in _resting)
            SwitchOff(cell);
    }

    private static void SwitchOff(ScrollerCellView cell)
    {
        if (cell.Exists())
            cell.SceneObject.SetActive(false);
    }
}
