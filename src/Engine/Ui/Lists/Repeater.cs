/*
 * Matches cells to items from front to back and reuses them by kind. Show keeps each cell whose
 * kind still fits its place; at the first mismatch RestFrom moves the remaining cells to _resting,
 * where Take looks before it creates one.
 */
namespace Engine.Ui;

/// <summary>Creates an element for every item in a row, column or grid; for short lists without scrolling.</summary>
public sealed partial class Repeater : ItemsView
{
    private readonly List<Cell> _shown = [];
    private readonly List<Cell> _resting = [];

    protected override void Show()
    {
        var (isFirst, place) = (_shown.Count == 0, 0);
        foreach (var item in Items)
        {
            var kind = Cells.KindOf(item);
            if (kind < 0)
                continue;

            // For cells of kinds 0, 0, 1 and items of kinds 0, 1, the last two cells rest at place
            // 1, and the one of kind 1 is taken back.
            if (place < _shown.Count && _shown[place].Kind != kind)
                RestFrom(place);

            if (place == _shown.Count)
                _shown.Add(Take(kind));

            _shown[place++].Show(item);
        }

        RestFrom(place);
        // Enter runs only if nothing was shown before, not on later updates.
        if (isFirst)
            Enter();
    }

    protected override void Enter()
    {
        for (var i = 0; i < _shown.Count; i++)
            _shown[i].Enter(i);
    }

    /// <summary>A copy of a row that is displayed already contains copies of its elements, which are registered here.</summary>
    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        var original = (Repeater)source;
        _shown.Clear();
        _resting.Clear();
        foreach (var cell in original._shown)
            _shown.Add(new Cell(copy.Reference(cell.SceneObject), cell.Kind));

        foreach (var cell in original._resting)
            _resting.Add(new Cell(copy.Reference(cell.SceneObject), cell.Kind));
    }

    private Cell Take(int kind)
    {
        var index = _resting.FindLastIndex(cell => cell.Kind == kind);
        if (index < 0)
        {
            Cells.ShareTextSizes();
            return CreateCell(kind, SceneObject);
        }

        var cell = _resting[index];
        _resting.RemoveAt(index);
        // The cell is appended to _shown, so it must also come last among its siblings.
        cell.SceneObject.Transform.SetAsLastSibling();
        return cell;
    }

    private void RestFrom(int index)
    {
        // Going backwards puts the foremost cell last in _resting, so Take returns cells of one
        // kind in their former order.
        for (var i = _shown.Count - 1; i >= index; i--)
        {
            _shown[i].Rest();
            _resting.Add(_shown[i]);
            _shown.RemoveAt(i);
        }
    }
}
