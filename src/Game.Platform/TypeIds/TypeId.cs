namespace Game.Platform.TypeIds;

/// <summary>An entry of a type-id map, with an id and a display name.</summary>
public abstract partial class TypeId<T>(string name, T id) : ITypeId<T>
{
    [Field] public T Id { get; private set; } = id;
    [Field] public string Name { get; private set; } = name;

    public override string ToString() => Name;
}
