namespace Engine.Network;

public sealed partial class NetworkServer
{
    /// <summary>The highest object number that is sent as a single byte.</summary>
    private const uint LastShortNetId = 240;

    private readonly Dictionary<uint, NetworkIdentity> _byNetId = [];
    private readonly List<NetworkIdentity> _objects = [];
    private uint _lastShortNetId;
    private uint _lastNetId = LastShortNetId;

    /// <summary>The spawned objects, oldest first.</summary>
    public IReadOnlyList<NetworkIdentity> Objects => _objects;

    public NetworkIdentity? Find(uint netId) =>
        _byNetId.TryGetValue(netId, out var identity) && identity.Exists() ? identity : null;

    /// <summary>Spawns an object on all clients that may observe it.</summary>
    /// <param name="sceneObject">An object with a <see cref="NetworkIdentity"/>, made from a template that clients know.</param>
    /// <param name="owner">The client whose calls the object accepts.</param>
    public void Spawn(SceneObject sceneObject, NetworkConnection? owner = null)
    {
        if (!NetworkGuard.ServerOnly())
            return;

        var identity = IdentityOf(sceneObject);
        // A pooled object may be reused before it was unspawned.
        if (identity.NetId != 0)
            Unspawn(identity);

        identity.NetId = TakeNetId(identity);
        identity.Connection = owner;
        identity.AssignSlots();
        _byNetId.Add(identity.NetId, identity);
        _objects.Add(identity);
        identity.StartServer();
        if (!IsSpawned(identity))
            return;

        // Components that OnStartServer has added belong to the initial state for observers.
        identity.AssignSlots();
        identity.TakeNewComponents();
        if (LocalClientActive)
            StartOnHost(identity);

        RebuildObservers(identity, initial: true);
    }

    private uint TakeNetId(NetworkIdentity identity) =>
        _lastShortNetId < LastShortNetId && identity.Behaviours.Exists(static behaviour => behaviour.IsNamedOften) ? ++_lastShortNetId : ++_lastNetId;

    /// <summary>Spawns the networked objects of loaded scenes that are not spawned yet.</summary>
    public void SpawnSceneObjects()
    {
        if (!NetworkGuard.ServerOnly())
            return;

        foreach (var identity in _runtime.Scenes.FindAll<NetworkIdentity>(includeInactive: true))
        {
            if (identity.SceneId == 0 || identity.NetId != 0)
                continue;

            identity.SceneObject.SetActive(true);
            Spawn(identity.SceneObject);
        }
    }

    /// <summary>Removes an object from all clients; on the server it remains.</summary>
    public void Unspawn(SceneObject sceneObject)
    {
        if (sceneObject.Exists() && sceneObject.GetComponent<NetworkIdentity>() is { } identity)
            Unspawn(identity);
    }

    /// <summary>Destroys an object on the server and on all clients.</summary>
    public void Destroy(SceneObject sceneObject)
    {
        if (!sceneObject.Exists())
            return;

        Unspawn(sceneObject);
        sceneObject.Destroy();
    }

    /// <summary>Destroys every spawned object; can be called before or after <see cref="Stop"/>.</summary>
    public void DestroyObjects()
    {
        foreach (var identity in _objects.ToArray())
            Destroy(identity.SceneObject);
    }

    /// <summary>Gives a client without a player its player object, and spawns the object if necessary.</summary>
    public bool AddPlayer(NetworkConnection connection, SceneObject player)
    {
        if (!connection.Player.Exists())
            return SetPlayer(connection, player);

        Log.Error($"{connection.Address} has a player already.");
        return false;
    }

    /// <summary>Gives a client another player object; the former one stays without an owner.</summary>
    public bool ReplacePlayer(NetworkConnection connection, SceneObject player) => SetPlayer(connection, player);

    private static NetworkIdentity IdentityOf(SceneObject sceneObject) =>
        sceneObject.GetComponent<NetworkIdentity>() is { } identity
            ? identity
            : throw new InvalidOperationException($"{sceneObject.Name} has no {nameof(NetworkIdentity)}.");

    private bool IsSpawned(NetworkIdentity identity) => identity.NetId != 0 && _byNetId.ContainsKey(identity.NetId);

    private bool SetPlayer(NetworkConnection connection, SceneObject player)
    {
        if (!NetworkGuard.ServerOnly() || !connection.IsConnected)
            return false;

        var identity = IdentityOf(player);
        if (connection.Player.Exists() && connection.Player != identity)
            Disown(connection.Player);

        if (identity.Connection is { } other && other != connection)
        {
            Disown(identity);
            if (other.Player == identity)
                other.Player = null;
        }

        connection.Player = identity;
        if (identity.NetId == 0)
        {
            Spawn(player, connection);
            ShowSurroundings(connection);
            return true;
        }

        identity.Connection = connection;
        if (identity.Observers.Contains(connection))
            SendOwner(identity, connection);
        else if (connection.IsReady)
            AddObserver(identity, connection);

        if (connection.IsLocal)
            StartOnHost(identity);

        ShowSurroundings(connection);
        return true;
    }

    private void Disown(NetworkIdentity identity)
    {
        var owner = identity.Connection;
        identity.Connection = null;
        if (owner is { IsLocal: true })
            identity.IsLocalPlayer = identity.IsOwned = false;
        else if (owner != null && identity.Observers.Contains(owner))
            SendOwner(identity, owner);
    }

    /// <summary>Starts the client's part of an object on a host, where both sides share it.</summary>
    private static void StartOnHost(NetworkIdentity identity)
    {
        identity.IsOwned = identity.Connection is { IsLocal: true };
        identity.StartClient();
        if (!identity.IsOwned || identity.Connection!.Player != identity)
            return;

        Client.LocalPlayer = identity;
        identity.StartLocalPlayer();
    }

    private void Unspawn(NetworkIdentity identity)
    {
        if (!_byNetId.Remove(identity.NetId))
            return;

        _objects.Remove(identity);
        foreach (var observer in identity.Observers)
        {
            observer.Observed.Remove(identity);
            SendUnspawn(identity, observer);
        }

        if (identity.Connection?.Player == identity)
            identity.Connection.Player = null;

        Client.ForgetCalls(identity.NetId);
        identity.Reset();
    }

    private void ForgetObjects()
    {
        foreach (var identity in _objects)
            identity.Reset();

        _objects.Clear();
        _byNetId.Clear();

        // Otherwise the short numbers would last for the first matches of a program only.
        (_lastShortNetId, _lastNetId) = (0, LastShortNetId);
    }
}
