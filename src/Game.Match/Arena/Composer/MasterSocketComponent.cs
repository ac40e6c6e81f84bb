namespace Game.Match.Arena;

/// <summary>Holds a socket of its category in the level editor.</summary>
public sealed partial class MasterSocketComponent : Component
{
    [Field] private SocketCategoryType? _socketCategory;

    public SocketCategoryType? SocketCategory => _socketCategory;

    public bool CanInstantiateChildren => true;

    public void DestroyChildren() => SocketComponent.DestroyChildren(SceneObject);

    /// <summary>Removes the old socket. The level editor then adds the new one.</summary>
    public void SetNewSocket(SocketComponent newSocket) => DestroyChildren();
}

/// <summary>Defines which sockets a template fits into.</summary>
public sealed partial class SocketOverrideComponent : Component
{
    [Field] public SocketCategoryType? SocketCategory { get; private set; }
    [Field] public SocketVariationType? SocketVariation { get; private set; }
}
