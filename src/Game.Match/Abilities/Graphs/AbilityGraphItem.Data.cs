namespace Game.Match.Abilities;

/// <remarks>If the type does not match, a read returns the default and a write has no effect.</remarks>
public sealed partial class AbilityGraphItem : IDataNodeGetter, IDataNodeSetter
{
    public T? GetData<T>(int nodeId) => DataNodes[nodeId] is DataNode<T> node ? node.Value : default;

    public T? GetDataByReference<T>(int nodeId) => ReferenceNodes[nodeId] is AddReferenceNode reference ? GetData<T>(reference.ReferenceId) : default;

    public void SetData<T>(int nodeId, T? value)
    {
        if (DataNodes[nodeId] is DataNode<T> node)
            node.Value = value;
    }
}
