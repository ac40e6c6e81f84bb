namespace Engine.Network;

/// <summary>The base class of networked components, which exist on the server and on all observing clients.</summary>
/// <remarks>
/// The object needs a <see cref="NetworkIdentity"/>. Fields marked with <see cref="SyncAttribute"/> are synchronised from the server.
/// </remarks>
[Reusable]
public abstract partial class NetworkBehaviour : Behaviour
{
    [Dependency] private static partial NetworkClient Client { get; }
    [Dependency] private partial NetworkServer Server { get; }
    [Dependency] private partial NetworkSession Session { get; }

    private NetworkIdentity? _identity;

    /// <summary>The network identity of the component's object.</summary>
    public NetworkIdentity Identity =>
        FindIdentity() is { } identity
            ? identity
            : throw new InvalidOperationException($"{SceneObject.Name} has {GetType().Name} but no {nameof(NetworkIdentity)}.");

    public uint NetId => FindIdentity() is { } identity ? identity.NetId : 0;

    /// <summary>Whether the server of this program has spawned the object.</summary>
    public bool IsServer => FindIdentity() is { IsServer: true };

    /// <summary>Whether the client of this program has received the object.</summary>
    public bool IsClient => FindIdentity() is { IsClient: true };

    /// <summary>Whether the object is the player object of this program's client.</summary>
    public virtual bool IsLocalPlayer => FindIdentity() is { IsLocalPlayer: true };

    /// <summary>Whether server and client both know the component, so that calls between them arrive.</summary>
    public bool IsShared => Slot >= 0;

    /// <summary>On the server, the connection of the client that owns the object; null if it has no owner.</summary>
    public NetworkConnection? Connection => FindIdentity() is { } identity ? identity.Connection : null;

    /// <summary>Whether many messages refer to the object, so that it should get an id of one byte.</summary>
    protected internal virtual bool IsNamedOften => false;

    /// <summary>The minimum time in seconds between two updates of changed fields; 0 sends them every tick.</summary>
    protected internal virtual float SendInterval => 0.1f;

    /// <summary>The component's number in messages, the same on all sides; -1 before it is spawned.</summary>
    internal int Slot { get; set; } = -1;

    /// <summary>Runs on the server when the object was spawned; fields have their initial values.</summary>
    protected internal virtual void OnStartServer()
    {
    }

    /// <summary>Runs on a client when the object was received; fields have the server's values.</summary>
    protected internal virtual void OnStartClient()
    {
    }

    /// <summary>Runs when the object has become the local player.</summary>
    protected internal virtual void OnStartLocalPlayer()
    {
    }

    /// <summary>Whether a client that has just become ready may observe the object; a single component that returns false prevents it.</summary>
    protected internal virtual bool OnCheckObserver(NetworkConnection connection) => true;

    /// <summary>Adds all connections that should observe the object now; false if this component does not decide that.</summary>
    protected internal virtual bool OnRebuildObservers(HashSet<NetworkConnection> observers, bool initial) => false;

    /// <summary>Runs on a host when the local player starts or stops observing the object.</summary>
    protected internal virtual void OnSetLocalVisibility(bool visible)
    {
    }

    /// <inheritdoc cref="NetworkGuard.ServerOnly"/>
    protected static bool ServerOnly([System.Runtime.CompilerServices.CallerMemberName] string operation = "") =>
        NetworkGuard.ServerOnly(operation);

    /// <inheritdoc cref="NetworkGuard.ClientOnly"/>
    protected static bool ClientOnly([System.Runtime.CompilerServices.CallerMemberName] string operation = "") =>
        NetworkGuard.ClientOnly(operation);

    private NetworkIdentity? FindIdentity()
    {
        if (!_identity.Exists())
            _identity = SceneObject.GetComponent<NetworkIdentity>();

        return _identity;
    }
}
