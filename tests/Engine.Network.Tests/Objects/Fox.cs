/*
 * Lets tests choose an object's observers through Friends, and records the calls and visibility
 * changes that reach it.
 */
namespace Engine.Network.Tests.Objects;

/// <summary>A component that only the clients on its list can see.</summary>
public partial class Fox : NetworkBehaviour
{
    /// <summary>
    /// Both observer callbacks read this set. After changing it, tests call RebuildObservers to
    /// apply the change.
    /// </summary>
    public HashSet<NetworkConnection> Friends { get; } = [];
    public List<bool> LocalVisibility { get; } = [];
    public List<string> Seen { get; } = [];

    /// <summary>
    /// Until RpcWake is called, later observers still receive the last RpcSleep.
    /// </summary>
    [ClientCall(LastsUntil = nameof(RpcWake))] public partial void RpcSleep(int hours);

    [ClientCall] public partial void RpcWake();

    protected internal override bool OnCheckObserver(NetworkConnection connection) => Friends.Contains(connection);

    protected internal override bool OnRebuildObservers(HashSet<NetworkConnection> observers, bool initial)
    {
        observers.UnionWith(Friends);
        return true;
    }

    private void OnRpcSleep(int hours) => Seen.Add($"sleeps {hours}");

    private void OnRpcWake() => Seen.Add("wakes");

    protected internal override void OnSetLocalVisibility(bool visible) => LocalVisibility.Add(visible);
}
