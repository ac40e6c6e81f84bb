namespace Engine.Ui;

/// <summary>Holds the bindings of a template and their source object: a screen's class, a widget, or the item of a row.</summary>
public sealed partial class Bindings : Behaviour, IStandIn
{
    private readonly List<Binding> _bindings = [];

    /// <summary>The source, if it is a widget whose own template this is.</summary>
    [Field] private Component? _widget;

    /// <summary>The next outer bindings, whose source provides the values that this one does not have.</summary>
    [Field] private Bindings? _outer;

    private object? _source;

    /// <summary>The object that provides the values.</summary>
    public object? Source
    {
        get => _widget.Exists() ? _widget : _source;
        set
        {
            _source = value;
            if (IsActiveAndEnabled)
                Refresh();
        }
    }

    object? IStandIn.Actual => Source;

    internal bool NeedsSource => !_widget.Exists();

    /// <summary>Sets the source object of a copied template.</summary>
    public static void Connect(SceneObject shown, object source)
    {
        foreach (var bindings in shown.GetComponents<Bindings>())
        {
            if (bindings.NeedsSource)
                bindings.Source = source;
        }
    }

    /// <summary>Gives a copy of a displayed object the same source as the original.</summary>
    public static void Share(SceneObject shown, SceneObject copy)
    {
        if (Array.Find(shown.GetComponents<Bindings>(), static bindings => bindings.NeedsSource) is { Source: { } source })
            Connect(copy, source);
    }

    ContentHandler? IStandIn.FindHandler(string name) => Source is { } source ? SourceType.Of(source.GetType()).FindHandler(name) : null;

    /// <summary>Reads all values again.</summary>
    public void Refresh()
    {
        // Setting a value may deactivate or destroy this object.
        for (var i = 0; i < _bindings.Count && IsActiveAndEnabled; i++)
            _bindings[i].Update();
    }

    internal object? SourceAt(int level)
    {
        Bindings? holder = this;
        for (; level > 0 && holder.Exists(); level--)
            holder = holder._outer;

        return holder.Exists() ? holder.Source : null;
    }

    internal void Prepare(Component? widget, Bindings? outer) => (_widget, _outer) = (widget, outer);

    internal void Add(Component target, BindingPlan plan)
    {
        _bindings.Add(new Binding(this, target, plan));
        if (target is Image image && plan.Field?.Type == typeof(Sprite))
            image.IsForPicture = true;
    }

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        CopyMarkedFields((Bindings)source, copy);
        _bindings.Clear();
        foreach (var binding in ((Bindings)source)._bindings)
            Add(copy.Reference(binding.Target), binding.Plan);
    }

    protected override void OnEnable()
    {
        if (!NeedsSource || _source != null)
            Refresh();
    }

    protected override void OnDisable()
    {
        foreach (var binding in _bindings)
            binding.Stop();
    }
}
