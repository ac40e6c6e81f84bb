using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Ui;

public sealed partial class List
{
    private const float Tolerance = 0.5f;

    /// <summary>The measured length of each item, as long as the item exists.</summary>
    private readonly ConditionalWeakTable<object, StrongBox<float>> _lengths = [];
    private readonly Dictionary<int, Cell> _rulers = [];

    /// <summary>Whether the length of an element depends on its content.</summary>
    private bool Fits(int kind) =>
        Cells[kind].GetComponent<ContentSizeFitter>() is { Enabled: true } fitter
        && (Scroller.ScrollDirection == Axis.Vertical ? fitter.VerticalFit : fitter.HorizontalFit) != FitMode.Unconstrained;

    /// <summary>Fills a hidden element with an item, to find out how long it gets.</summary>
    private float Measure(int kind, object? item)
    {
        if (item != null && _lengths.TryGetValue(item, out var known))
            return known.Value;

        if (!_rulers.TryGetValue(kind, out var ruler))
        {
            var column = new SceneObject("Ruler", Scroller.Content.SceneObject).AddComponent<RectTransform>();
            _rulers[kind] = ruler = CreateCell(kind, column.SceneObject);
        }

        var place = (RectTransform)ruler.SceneObject.Transform;
        var breadth = Vector2.Zero;
        breadth[(int)Across] = _breadth;
        ((RectTransform)place.Parent!).SizeDelta = breadth;
        ListRow.Place(ruler, this, column: 0);
        ruler.Show(item);
        LayoutSystem.RebuildNow(place);
        var length = place.Size[(int)Scroller.ScrollDirection];
        ruler.Rest();
        if (item != null)
            _lengths.AddOrUpdate(item, new StrongBox<float>(length));

        return length;
    }

    private void ForgetLengths() => _lengths.Clear();

    /// <summary>Moves the following rows after elements have become longer or shorter.</summary>
    /// <returns>Whether any length has changed.</returns>
    internal bool FollowLengths()
    {
        var hasChanged = false;
        var rows = Scroller.ActiveCellViews;
        for (var place = 0; place < rows.Count; place++)
        {
            var row = rows[place];
            var line = _lines[row.DataIndex];
            if (line.Length is not { } before || ((ListRow)row).MeasureLength(this) is var length && MathF.Abs(length - before) <= Tolerance)
                continue;

            _lines[row.DataIndex] = line with { Length = length };
            for (var i = 0; i < line.Count; i++)
            {
                if (_listed[line.First + i] is { } item)
                    _lengths.Remove(item);
            }

            hasChanged = true;
        }

        if (hasChanged)
        {
            Scroller.ReloadDataWithoutScroll();
            BeginAtFocus();
            FollowEnd();
        }

        return hasChanged;
    }
}
