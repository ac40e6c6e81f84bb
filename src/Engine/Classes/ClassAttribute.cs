using System.ComponentModel;

namespace Engine;

/// <summary>Registers the class that carries it, so that <see cref="Classes.With{TAttribute}"/> finds it.</summary>
/// <remarks>
/// The source generator collects the classes. If the attribute has a method <c>void For&lt;T&gt;()</c>, it is called with the class
/// as the type argument, which may have constraints.
/// </remarks>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public abstract class ClassAttribute : Attribute
{
    /// <summary>The class that carries the attribute.</summary>
    public Type Class { get; private set; } = typeof(void);

    /// <summary>Sets the class. Called by generated code.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public void On(Type type) => Class = type;
}

/// <summary>Registers classes of one kind, which need a constructor without arguments.</summary>
public abstract class ClassAttribute<TClass> : ClassAttribute where TClass : class
{
    private Func<TClass>? _create;

    /// <summary>Makes an object of the class that carries the attribute.</summary>
    public TClass Create() => _create is { } create ? create() : throw new InvalidOperationException($"Ask {nameof(Classes)} for {GetType().Name}.");

    /// <inheritdoc cref="ClassAttribute.On"/>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public void On(Type type, Func<TClass> create)
    {
        On(type);
        _create = create;
    }
}

/// <summary>Registers classes of one kind by a unique key, the attribute's first argument.</summary>
public abstract class ClassAttribute<TClass, TKey>(TKey key) : ClassAttribute<TClass>, IKeyed<TKey> where TClass : class where TKey : notnull
{
    public TKey Key { get; } = key;
}
