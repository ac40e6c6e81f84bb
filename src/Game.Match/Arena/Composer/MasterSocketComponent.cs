namespace Game.Match.Arena;

/// <summary>Holds one of the sockets of its category while arenas are built.</summary>
public sealed partial class MasterSocketComponent : Component
{
    [Field] private SocketCategoryType? _socketCategory;

    public SocketCategoryType? SocketCategory => _socketCategory;

    public bool CanInstantiateChildren => true;

    public void DestroyChildren() => SocketComponent.DestroyChildren(SceneObject);

    /// <summary>Makes room for a new socket, which whoever builds the arena puts there.</summary>
    public void SetNewSocket(SocketComponent newSocket) => DestroyChildren();
}

/// <summary>Says which sockets a template fits.</summary>
public sealed partial class SocketOverrideComponent : Component
{
    [Field] public SocketCategoryType? SocketCategory { get; private set; }
    [Field] public SocketVariationType? SocketVariation { get; private set; }
}
