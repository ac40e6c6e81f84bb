namespace Game.Match.Abilities;

/// <summary>Reads the values of a graph's data nodes.</summary>
public interface IDataNodeGetter
{
    T? GetData<T>(int nodeId);
}
