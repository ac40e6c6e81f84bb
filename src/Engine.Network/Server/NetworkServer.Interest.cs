namespace Engine.Network;

public sealed partial class NetworkServer
{
    private readonly HashSet<NetworkConnection> _wanted = [];
    private readonly List<NetworkConnection> _leaving = [];

    /// <summary>Interest management: updates the set of clients that observe an object by asking its components.</summary>
    /// <param name="identity">A spawned object.</param>
    /// <param name="initial">Whether the object was just spawned; if no component decides, all clients then observe it.</param>
    public void RebuildObservers(NetworkIdentity identity, bool initial = false)
    {
        if (!IsSpawned(identity))
            return;

        ShowNewComponents(identity);
        _wanted.Clear();
        if (!identity.CollectObservers(_wanted, initial))
        {
            if (!initial)
                return;

            foreach (var connection in _connections.Values)
                _wanted.Add(connection);
        }

        if (identity.Connection is { } owner)
            _wanted.Add(owner);

        _leaving.Clear();
        foreach (var observer in identity.Observers)
        {
            if (!observer.IsLocal && !_wanted.Contains(observer))
                _leaving.Add(observer);
        }

        foreach (var connection in _leaving)
            RemoveObserver(identity, connection);

        var isWantedLocally = LocalConnection is { IsReady: true } ready && _wanted.Contains(ready);
        foreach (var connection in _wanted)
        {
            if (connection is { IsReady: true, IsLocal: false })
                AddObserver(identity, connection);
        }

        // The list is cleared because a connection refers to its player, which would keep a finished match in memory until the next call.
        _wanted.Clear();
        _leaving.Clear();

        // The local client comes last, because showing an object may update the observers of others, which uses the same lists.
        if (isWantedLocally)
            AddObserver(identity, LocalConnection!);
        else if (LocalConnection is { } local && (initial || identity.Observers.Contains(local)))
            RemoveObserver(identity, local);
    }

    /// <summary>Sends a client at once all objects that it may observe now, because its player has just appeared somewhere.</summary>
    /// <remarks>The objects themselves check only from time to time who has come near.</remarks>
    public void ShowSurroundings(NetworkConnection connection)
    {
        if (!connection.IsReady)
            return;

        // Between these two messages, the client lets no object start, so that all of them find each other then.
        SendKind(connection, MessageKind.SpawnStarted);
        for (var i = 0; i < _objects.Count; i++)
        {
            var identity = _objects[i];
            if (!identity.Exists())
                continue;

            if (identity.AcceptsObserver(connection))
                AddObserver(identity, connection);
            else if (connection.IsLocal && !identity.Observers.Contains(connection))
                identity.SetLocalVisibility(false);
        }

        SendKind(connection, MessageKind.SpawnFinished);
    }

    private void SetReady(NetworkConnection connection)
    {
        connection.IsWaiting = RequiresAdmission && connection is { IsAdmitted: false, IsLocal: false };
        if (connection.IsReady || connection.IsWaiting)
            return;

        connection.IsReady = true;
        ShowSurroundings(connection);
    }

    private void AddObserver(NetworkIdentity identity, NetworkConnection connection)
    {
        if (identity.IsFading || identity.Observers.Contains(connection))
            return;

        if (connection.IsLocal)
        {
            Observe(identity, connection);
            identity.SetLocalVisibility(true);
            RepeatCalls(identity, connection);
            return;
        }

        // Present observers receive the changes so far; for the new one, they are part of the complete state.
        SendChangesOf(identity, isForced: true);
        Observe(identity, connection);
        SendSpawn(identity, connection);
        RepeatCalls(identity, connection);
    }

    private static void RepeatCalls(NetworkIdentity identity, NetworkConnection connection)
    {
        foreach (var behaviour in identity.Behaviours)
            behaviour.RepeatCalls(connection);
    }

    private static void Observe(NetworkIdentity identity, NetworkConnection connection)
    {
        identity.Observers.Add(connection);
        connection.Observed.Add(identity);
    }

    private void RemoveObserver(NetworkIdentity identity, NetworkConnection connection)
    {
        identity.ForgetSightOf(connection);
        identity.Observers.Remove(connection);
        connection.Observed.Remove(identity);
        if (connection.IsLocal)
            identity.SetLocalVisibility(false);
        else
            SendUnspawn(identity, connection);
    }
}
