using System.Numerics;

namespace Engine.Ui;

/// <summary>The base class of lists, which show one element for every item.</summary>
public abstract partial class ItemsView : UiBehaviour
{
    [Field] private CellTemplates? _cells;
    [Field] private IReadOnlyList<object?> _items = [];
    [Part] private RectTransform? _empty;

    /// <summary>The items, in their order.</summary>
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

    /// <summary>
    /// Identifies the set to which the items belong. When it changes, the list scrolls to its start and its elements are animated again:
    /// <c>page="{Tabs.Selected}"</c>, written after the items.
    /// </summary>
    [Field] public partial string Page { get; set; } = "";

    /// <summary>The templates of the cells, which are never visible themselves.</summary>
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

    /// <summary>The class of the items in a list type.</summary>
    internal static Type ItemTypeOf(Type list) => list.IsArray
        ? list.GetElementType()!
        : list.GetInterfaces().Prepend(list)
            .FirstOrDefault(static part => part.IsGenericType && part.GetGenericTypeDefinition() == typeof(IEnumerable<>))?.GenericTypeArguments[0] ?? typeof(object);

    /// <summary>Updates the cells according to the items.</summary>
    protected abstract void Show();

    /// <summary>Starts the entry animation of all visible elements, one after the other.</summary>
    protected virtual void Enter()
    {
    }

    /// <summary>Scrolls back to the first element.</summary>
    protected virtual void Rewind()
    {
    }

    partial void OnPageChanged()
    {
        Rewind();
        Enter();
    }

    /// <summary>Creates an inactive cell without an item.</summary>
    internal Cell CreateCell(int kind, SceneObject parent)
    {
        var made = Cells[kind].Instantiate(parent);
        return new Cell(made, kind);
    }
}

/// <summary>One element of a list, which is reused for different items.</summary>
internal sealed class Cell(SceneObject sceneObject, int kind)
{
    private Bindings? _bindings;
    private bool _isRead;

    public SceneObject SceneObject => sceneObject;
    public int Kind => kind;

    /// <summary>The size that the list gives the element. Setting the same one again does not disturb animations, such as the growth under the mouse.</summary>
    public float Scale
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            sceneObject.Transform.LocalScale = new Vector3(value, value, 1);
        }
    }

    /// <summary>Found when the first item is set, because a copied element is complete only then.</summary>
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

    /// <summary>Starts the entry animation of the element.</summary>
    public void Enter(int index) => EventCalls.Send<IEntering, int>(sceneObject, index, static (part, place) => part.Enter(place));

    public void Rest()
    {
        sceneObject.SetActive(false);
        if (Bindings is var bindings && bindings.Exists())
            bindings.Source = null;
    }
}
