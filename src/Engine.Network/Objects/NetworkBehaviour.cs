namespace Engine.Network;

/// <summary>A component of a replicated object: it exists on the server and on clients as one.</summary>
/// <remarks>Its object needs a <see cref="NetworkIdentity"/>. Fields marked with <see cref="SyncAttribute"/> follow the server.</remarks>
[Reusable]
public abstract partial class NetworkBehaviour : Behaviour
{
    [Dependency] private static partial NetworkClient Client { get; }
    [Dependency] private partial NetworkServer Server { get; }
    [Dependency] private partial NetworkSession Session { get; }

    private NetworkIdentity? _identity;

    /// <summary>The identity of the object that this component belongs to.</summary>
    public NetworkIdentity Identity =>
        FindIdentity() is { } identity
            ? identity
            : throw new InvalidOperationException($"{SceneObject.Name} has {GetType().Name} but no {nameof(NetworkIdentity)}.");

    public uint NetId => FindIdentity() is { } identity ? identity.NetId : 0;

    /// <summary>Spawned by the server that runs in this program.</summary>
    public bool IsServer => FindIdentity() is { IsServer: true };

    /// <summary>Known to the client that runs in this program.</summary>
    public bool IsClient => FindIdentity() is { IsClient: true };

    /// <summary>Part of the player object of the client that runs in this program.</summary>
    public virtual bool IsLocalPlayer => FindIdentity() is { IsLocalPlayer: true };

    /// <summary>The server has this component, and knows it as this one; calls between the two arrive.</summary>
    public bool IsShared => Slot >= 0;

    /// <summary>On the server, the connection of the client that owns the object; none for objects of nobody.</summary>
    public NetworkConnection? Connection => FindIdentity() is { } identity ? identity.Connection : null;

    /// <summary>Messages name the object again and again, so that it deserves a short number.</summary>
    protected internal virtual bool IsNamedOften => false;

    /// <summary>Seconds between two sendings of changed fields; 0 sends with every tick.</summary>
    protected internal virtual float SendInterval => 0.1f;

    /// <summary>How clients know the component, whatever its position among the others; -1 before it is spawned.</summary>
    internal int Slot { get; set; } = -1;

    /// <summary>The server has spawned the object; fields hold their first values.</summary>
    protected internal virtual void OnStartServer()
    {
    }

    /// <summary>The client has received the object; fields hold the server's values.</summary>
    protected internal virtual void OnStartClient()
    {
    }

    /// <summary>The object has become the local player.</summary>
    protected internal virtual void OnStartLocalPlayer()
    {
    }

    /// <summary>May a client that has just become ready observe the object? One refusal decides.</summary>
    protected internal virtual bool OnCheckObserver(NetworkConnection connection) => true;

    /// <summary>Adds all connections that observe the object now; false leaves the decision to others.</summary>
    protected internal virtual bool OnRebuildObservers(HashSet<NetworkConnection> observers, bool initial) => false;

    /// <summary>On a host, the local player began or ceased to observe the object.</summary>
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
