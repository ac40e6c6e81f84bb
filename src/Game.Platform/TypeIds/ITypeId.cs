namespace Game.Platform.TypeIds;

/// <summary>An entry that is identified by its id.</summary>
public interface ITypeId<out T>
{
    T Id { get; }
}
