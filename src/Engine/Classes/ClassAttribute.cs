using System.ComponentModel;

namespace Engine;

/// <summary>Puts the class that carries it on a list, which <see cref="Classes.With{TAttribute}"/> gives.</summary>
/// <remarks>The compiler collects the classes. Derive from one of the forms below, which know what kind of class it is for.</remarks>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public abstract class ClassAttribute : Attribute
{
    private protected ClassAttribute()
    {
    }

    /// <summary>The class that carries the attribute.</summary>
    public Type Class { get; private protected set; } = typeof(void);

    internal virtual object? UniqueKey => null;
}

/// <summary>Puts classes of one kind on a list; they have a constructor without arguments.</summary>
public abstract class ClassAttribute<TClass> : ClassAttribute where TClass : class
{
    private Func<TClass>? _create;

    /// <summary>Makes an object of the class that carries the attribute.</summary>
    public TClass Create() => _create is { } create ? create() : throw new InvalidOperationException($"Ask {nameof(Classes)} for {GetType().Name}.");

    /// <summary>Called by the list that the compiler writes.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public ClassAttribute On(Type type, Func<TClass> create)
    {
        (Class, _create) = (type, create);
        return this;
    }
}

/// <summary>Puts classes of one kind on a list where each has a key of its own, the attribute's first argument.</summary>
public abstract class ClassAttribute<TClass, TKey>(TKey key) : ClassAttribute<TClass>, IKeyed<TKey> where TClass : class where TKey : notnull
{
    public TKey Key { get; } = key;

    internal override object UniqueKey => Key;
}

/// <summary>Something that is found by a key.</summary>
public interface IKeyed<out TKey>
{
    TKey Key { get; }
}
