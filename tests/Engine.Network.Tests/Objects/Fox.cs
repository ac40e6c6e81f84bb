namespace Engine.Network.Tests.Objects;

/// <summary>A component that only the clients on its list can see.</summary>
public partial class Fox : NetworkBehaviour
{
    public HashSet<NetworkConnection> Friends { get; } = [];
    public List<bool> LocalVisibility { get; } = [];

    protected internal override bool OnCheckObserver(NetworkConnection connection) => Friends.Contains(connection);

    protected internal override bool OnRebuildObservers(HashSet<NetworkConnection> observers, bool initial)
    {
        observers.UnionWith(Friends);
        return true;
    }

    protected internal override void OnSetLocalVisibility(bool visible) => LocalVisibility.Add(visible);
}
