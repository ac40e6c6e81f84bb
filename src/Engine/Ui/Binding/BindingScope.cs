namespace Engine.Ui;

/// <summary>While a template is read: a part of it whose values come from one object.</summary>
/// <param name="root">The topmost object of the part.</param>
/// <param name="types">The possible classes of the source object; several when different screens share one template.</param>
/// <param name="widget">The source object itself, if it is part of the template.</param>
/// <param name="outer">The scope that is searched for values which this one does not have.</param>
internal sealed class BindingScope(SceneObject root, IReadOnlyList<Type> types, Component? widget, BindingScope? outer)
{
    private Bindings? _holder;

    public IReadOnlyList<Type> Types => types;
    public BindingScope? Outer => outer;

    /// <summary>The component that holds the bindings of this part, created with the first binding.</summary>
    public Bindings Holder
    {
        get
        {
            if (_holder.Exists())
                return _holder;

            _holder = root.AddComponent<Bindings>();
            _holder.Prepare(widget, outer?.Holder);
            return _holder;
        }
    }

    public bool Has(string name) => types.Count > 0 && types.All(type => SourceType.Of(type).Find(name) != null);

    public ContentHandler? FindHandler(string name) => types.Count > 0 && types.All(type => SourceType.Of(type).FindHandler(name) != null)
        ? SourceType.Of(types[0]).FindHandler(name)
        : null;
}
