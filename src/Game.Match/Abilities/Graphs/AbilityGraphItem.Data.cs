namespace Game.Match.Abilities;

/// <remarks>A value of another type than asked for reads as the default and takes no writes.</remarks>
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
