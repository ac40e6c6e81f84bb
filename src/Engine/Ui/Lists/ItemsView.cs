namespace Engine.Ui;

/// <summary>Shows an element for every item of a list.</summary>
public abstract partial class ItemsView : UiBehaviour
{
    [Field] private CellTemplates? _cells;
    [Field] private IReadOnlyList<object?> _items = [];
    [Part] private RectTransform? _empty;

    /// <summary>What is shown, in its order.</summary>
    public IReadOnlyList<object?> Items
    {
        get => _items;
        set
        {
            _items = value;
            if (_empty.Exists())
                _empty.SceneObject.SetActive(value.Count == 0);

            Show();
        }
    }

    /// <summary>Names what the items belong to; when that changes, a list begins anew and the elements move in again: <c>page="{Tabs.Selected}"</c>, after the items.</summary>
    [Field] public partial string Page { get; set; } = "";

    /// <summary>What cells are made from; it never shows itself.</summary>
    internal CellTemplates Cells
    {
        get
        {
            if (_cells.Exists())
                return _cells;

            var holder = SceneObject.IsTemplate ? SceneObject.CreateTemplate("Cells", SceneObject) : new SceneObject("Cells", SceneObject);
            holder.SetActive(false);
            return _cells = holder.AddComponent<CellTemplates>();
        }
    }

    /// <summary>The class of the items in a list of a type.</summary>
    internal static Type ItemTypeOf(Type list) => list.IsArray
        ? list.GetElementType()!
        : list.GetInterfaces().Prepend(list)
            .FirstOrDefault(static part => part.IsGenericType && part.GetGenericTypeDefinition() == typeof(IEnumerable<>))?.GenericTypeArguments[0] ?? typeof(object);

    /// <summary>Brings the cells in line with the items.</summary>
    protected abstract void Show();

    /// <summary>Lets the elements on show move in, one after the other.</summary>
    protected virtual void Enter()
    {
    }

    /// <summary>Goes back to the first element.</summary>
    protected virtual void Rewind()
    {
    }

    partial void OnPageChanged()
    {
        Rewind();
        Enter();
    }

    /// <summary>Makes a cell that shows nothing yet and is switched off.</summary>
    internal Cell CreateCell(int kind, SceneObject parent)
    {
        var made = Cells[kind].Instantiate(parent);
        return new Cell(made, kind);
    }
}

/// <summary>One element of a list, which shows many items, one after the other.</summary>
internal sealed class Cell(SceneObject sceneObject, int kind)
{
    private Bindings? _bindings;
    private bool _isRead;

    public SceneObject SceneObject => sceneObject;
    public int Kind => kind;

    /// <summary>Read with the first item, when an element that is being copied is whole.</summary>
    private Bindings? Bindings
    {
        get
        {
            if (!_isRead)
                (_bindings, _isRead) = (Array.Find(sceneObject.GetComponents<Bindings>(), static bindings => bindings.NeedsSource), true);

            return _bindings;
        }
    }

    public void Show(object? item)
    {
        if (Bindings is var bindings && bindings.Exists())
            bindings.Source = item;

        sceneObject.SetActive(true);
    }

    /// <summary>Lets the element move in, as one of several.</summary>
    public void Enter(int index) => EventCalls.Send<IEntering, int>(sceneObject, index, static (part, place) => part.Enter(place));

    public void Rest()
    {
        sceneObject.SetActive(false);
        if (Bindings is var bindings && bindings.Exists())
            bindings.Source = null;
    }
}
