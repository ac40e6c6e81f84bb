using System.Numerics;
using Engine.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Visibility;

/// <summary>Decides on the server which clients receive an object: those whose players are near, and those that always see it.</summary>
/// <remarks>
/// An object disappears at a greater distance than it appears, so that players at the border do not gain and lose it with each step.
/// </remarks>
[Reusable]
public partial class NetworkProximityController : GameNetworkBehaviour, IGameUpdateObserver
{
    [Dependency] private partial NetworkServer ObserverServer { get; }

    private readonly HashSet<uint> _forcedObservers = [];
    private VisibilityController? _character;

    /// <summary>Distance in world units within which players receive the object.</summary>
    [Field] private int _visRange = 10;

    /// <summary>Additional distance in world units after which the object disappears again.</summary>
    [Field] private int _visRangeThreshold = 20;

    /// <summary>Seconds between two checks.</summary>
    [Field] private float _visUpdateInterval = 1;

    /// <summary>Whether only the object's own player and forced observers receive it.</summary>
    [Field] public bool DenyAllObservers { get; set; }

    /// <summary>Lets a player receive the object at any distance.</summary>
    public void AddForcedObserver(uint netId) => _forcedObservers.Add(netId);

    public void RemoveForcedObserver(uint netId) => _forcedObservers.Remove(netId);

    /// <summary>On the server, changes the distance within which players receive the object, and checks at once.</summary>
    public void ChangeRange(int range)
    {
        _visRange = range;
        GameCore.Wake(this);
    }

    public virtual void UpdateLoop()
    {
        if (!IsServer)
            return;

        GameCore.RestUntil(this, Runtime.Current.Time.Now + _visUpdateInterval);
        ObserverServer.RebuildObservers(Identity);
    }

    protected override void AwakeCallback() => _character = GetComponent<PlayerController>().Exists() ? GetComponent<VisibilityController>() : null;

    /// <summary>Varies the interval, so that not all objects check in the same frame.</summary>
    protected override void StartCallback() => _visUpdateInterval *= _random.Range(0.9f, 1.1f);

    /// <summary>Whether a client's player is near enough to receive the object, unless it hides.</summary>
    internal bool IsNear(NetworkConnection connection) =>
        connection.Player.Exists() && Vector3.DistanceSquared(connection.Player.Transform.Position, Transform.Position) < _visRange * _visRange;

    protected override bool OnCheckObserver(NetworkConnection connection) =>
        connection.Player.Exists() && IsObservedBy(connection.Player, connection);

    protected override bool OnRebuildObservers(HashSet<NetworkConnection> observers, bool initial)
    {
        foreach (var connection in ObserverServer.Clients)
        {
            if (connection.IsReady && OnCheckObserver(connection))
                observers.Add(connection);
        }

        return true;
    }

    protected override void OnSetLocalVisibility(bool visible)
    {
        foreach (var shown in SceneObject.Each<INetworkProximityRenderer>())
            shown.OnSetLocalVisibility(visible);
    }

    /// <summary>Whether a player receives the object at any distance.</summary>
    protected virtual bool SeesFromAfar(SceneObject player) => false;

    private bool IsObservedBy(NetworkIdentity player, NetworkConnection connection)
    {
        if (_forcedObservers.Contains(player.NetId))
            return true;

        if (DenyAllObservers && player.SceneObject != SceneObject)
            return false;

        var isKnown = Identity.Observers.Contains(connection);
        var range = isKnown ? _visRange + _visRangeThreshold : _visRange;
        if (Vector3.DistanceSquared(player.Transform.Position, Transform.Position) >= range * range && !SeesFromAfar(player.SceneObject))
            return false;

        // A client that has the character keeps it while it hides. A new connection of the same player does not receive it, as this would tell where it hides.
        return isKnown || !_character.Exists() || Viewer.Of(connection).MayKnow(_character);
    }
}

/// <summary>Also sends objects to distant players whose infrared vision shows them.</summary>
[Reusable]
public sealed partial class InfraredProximityChecker : NetworkProximityController
{
    protected override bool SeesFromAfar(SceneObject player) => player.GetComponent<PlayerController>() is { MiniMapModifier.IsInfraredVisionEnabled: true };
}
