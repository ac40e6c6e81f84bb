namespace Engine.Ui;

/// <summary>The templates of a list's cells: one element for each kind of item.</summary>
internal sealed partial class CellTemplates : UiBehaviour
{
    /// <summary>The class of items that each element shows, in the order of the children; null for any class.</summary>
    private readonly List<Type?> _kinds = [];
    private bool _sharesTextSizes;

    /// <summary>The common class of all items, set while the template is read.</summary>
    public Type ItemType { get; set; } = typeof(object);

    public int Count => Transform.ChildCount;

    public SceneObject this[int kind] => Transform.GetChild(kind).SceneObject;

    public void Add(Type? kind) => _kinds.Add(kind);

    public void SetKind(int index, Type? kind) => _kinds[index] = kind;

    public Type? KindAt(int index) => _kinds[index];

    /// <summary>The index of the first element that fits an item, or -1.</summary>
    public int KindOf(object? item)
    {
        for (var i = 0; i < _kinds.Count; i++)
        {
            if (_kinds[i] is not { } kind || kind.IsInstanceOfType(item))
                return i;
        }

        return -1;
    }

    /// <summary>Makes each text use the same font size in all cells that are created from now on.</summary>
    public void ShareTextSizes()
    {
        if (_sharesTextSizes)
            return;

        _sharesTextSizes = true;
        foreach (var text in GetComponentsInChildren<Text>(includeInactive: true))
            text.ShareSize();
    }

    public Type ItemTypeOf(SceneObject cell)
    {
        for (var i = 0; i < Count; i++)
        {
            if (ReferenceEquals(this[i], cell))
                return i < _kinds.Count ? _kinds[i] ?? ItemType : ItemType;
        }

        return ItemType;
    }

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        var other = (CellTemplates)source;
        ItemType = other.ItemType;
        _kinds.Clear();
        _kinds.AddRange(other._kinds);
    }
}
