namespace Engine.Ui;

/// <summary>A part of a template whose values come from one object, while the template is read.</summary>
/// <param name="root">The topmost object of that part.</param>
/// <param name="types">The classes that the object may have; several when different screens show one template.</param>
/// <param name="widget">The object itself, when the template has it.</param>
/// <param name="outer">Where to look for what the object does not have.</param>
internal sealed class BindingScope(SceneObject root, IReadOnlyList<Type> types, Component? widget, BindingScope? outer)
{
    private Bindings? _holder;

    public IReadOnlyList<Type> Types => types;
    public BindingScope? Outer => outer;

    /// <summary>The component that keeps the bindings of this part, made when the first one comes.</summary>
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
