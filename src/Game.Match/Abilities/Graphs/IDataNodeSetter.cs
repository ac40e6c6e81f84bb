namespace Game.Match.Abilities;

/// <summary>Writes the values of a graph's data nodes.</summary>
public interface IDataNodeSetter
{
    void SetData<T>(int nodeId, T? value);
}
