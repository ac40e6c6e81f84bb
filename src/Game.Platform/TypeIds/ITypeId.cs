namespace Game.Platform.TypeIds;

/// <summary>Something that is known by its id.</summary>
public interface ITypeId<out T>
{
    T Id { get; }
}
