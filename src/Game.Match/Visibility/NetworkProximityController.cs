using System.Numerics;
using Engine.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Visibility;

/// <summary>Decides on the server which players receive an object: those who are near, and those who always see it.</summary>
/// <remarks>Whoever is at the border neither comes nor goes with each step: to stay takes less than to come.</remarks>
[Reusable]
public partial class NetworkProximityController : GameNetworkBehaviour, IGameUpdateObserver
{
    [Dependency] private partial NetworkServer ObserverServer { get; }

    private readonly HashSet<uint> _forcedObservers = [];
    private readonly HashSet<uint> _currentObservers = [];
    private VisibilityController? _character;

    /// <summary>Within this distance players receive the object.</summary>
    [Field] private int _visRange = 10;

    /// <summary>How much farther they may go until it leaves them.</summary>
    [Field] private int _visRangeThreshold = 20;

    /// <summary>Seconds between two looks around.</summary>
    [Field] private float _visUpdateInterval = 1;

    /// <summary>Hides the object from everybody but its own player and those who always see it.</summary>
    [Field] public bool DenyAllObservers { get; set; }

    /// <summary>Lets a player see the object wherever he is.</summary>
    public void AddForcedObserver(uint netId) => _forcedObservers.Add(netId);

    public void RemoveForcedObserver(uint netId) => _forcedObservers.Remove(netId);

    /// <summary>On the server, lets players receive the object from another distance on, without delay.</summary>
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

    /// <summary>Objects look around at different times.</summary>
    protected override void StartCallback() => _visUpdateInterval *= _random.Range(0.9f, 1.1f);

    /// <summary>A client's player is so near that he receives the object, unless it hides.</summary>
    internal bool IsNear(NetworkConnection connection) =>
        connection.Player.Exists() && Vector3.DistanceSquared(connection.Player.Transform.Position, Transform.Position) < _visRange * _visRange;

    protected override bool OnCheckObserver(NetworkConnection connection) =>
        connection.Player.Exists() && IsObservedBy(connection.Player.SceneObject, connection.Player.NetId, connection);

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

    /// <summary>Someone who receives the object at any distance.</summary>
    protected virtual bool SeesFromAfar(SceneObject player) => false;

    /// <summary>A character that hides is no more to a program than one far away, until it has been seen once.</summary>
    private bool MayCome(NetworkConnection connection) =>
        _currentObservers.Contains(connection.Player!.NetId) || !_character.Exists() || Viewer.Of(connection).MayKnow(_character);

    private bool IsObservedBy(SceneObject player, uint netId, NetworkConnection connection)
    {
        if (_forcedObservers.Contains(netId))
            return true;

        if (DenyAllObservers && player != SceneObject)
            return false;

        var distance = Vector3.DistanceSquared(player.Transform.Position, Transform.Position);
        var farthest = _visRange + _visRangeThreshold;
        if (distance < _visRange * _visRange || SeesFromAfar(player))
        {
            if (MayCome(connection))
                _currentObservers.Add(netId);
        }
        else if (distance >= farthest * farthest)
            _currentObservers.Remove(netId);

        return _currentObservers.Contains(netId);
    }
}

/// <summary>The same for what infrared vision shows at any distance.</summary>
[Reusable]
public sealed partial class InfraredProximityChecker : NetworkProximityController
{
    protected override bool SeesFromAfar(SceneObject player) => player.GetComponent<PlayerController>() is { MiniMapModifier.IsInfraredVisionEnabled: true };
}
