namespace Game.Match.Abilities;

/// <summary>Gives the values of a graph's data nodes.</summary>
public interface IDataNodeGetter
{
    T? GetData<T>(int nodeId);
}
