namespace Game.Platform.TypeIds;

/// <summary>Refers to an entry of a map by its id.</summary>
public abstract partial class TypeIdRef : IContentRecord;

/// <inheritdoc/>
public partial class TypeIdRef<T> : TypeIdRef
{
    [Field] public T Id { get; private set; } = default!;

    public override string ToString() => Id?.ToString() ?? "";
}

/// <summary>Refers to an entry of the type <typeparamref name="T2"/>.</summary>
public partial class TypeIdRef<T1, T2> : TypeIdRef<T1>;
