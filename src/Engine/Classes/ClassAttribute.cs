using System.ComponentModel;

namespace Engine;

/// <summary>Puts the class that carries it on a list, which <see cref="Classes.With{TAttribute}"/> gives.</summary>
/// <remarks>
/// The compiler collects the classes. An attribute that has a method <c>void For&lt;T&gt;()</c> is told of the class there,
/// as a type argument with whatever constraints it needs.
/// </remarks>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public abstract class ClassAttribute : Attribute
{
    /// <summary>The class that carries the attribute.</summary>
    public Type Class { get; private set; } = typeof(void);

    /// <summary>Called by the list that the compiler writes.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public void On(Type type) => Class = type;
}

/// <summary>Puts classes of one kind on a list; they have a constructor without arguments.</summary>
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

/// <summary>Puts classes of one kind on a list where each has a key of its own, the attribute's first argument.</summary>
public abstract class ClassAttribute<TClass, TKey>(TKey key) : ClassAttribute<TClass>, IKeyed<TKey> where TClass : class where TKey : notnull
{
    public TKey Key { get; } = key;
}
