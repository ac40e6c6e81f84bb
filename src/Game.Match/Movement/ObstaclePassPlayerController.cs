using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Lets its player walk through obstacles for a while.</summary>
[Reusable]
public sealed partial class ObstaclePassPlayerController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth
{
    private const int MostColliders = 10;

    /// <summary>Distance in world units at which an obstacle starts to let the player through.</summary>
    private const float Reach = 3;

    private readonly Collider[] _overlapColliders = new Collider[MostColliders];
    private readonly HashSet<Collider> _ignoredColliders = [];
    private int _obstaclePassLayerMask;
    private Collider _playerCollider = null!;
    private bool _isIgnoringColliders;
    private bool _onDieIsIgnoringColliders;

    [Dependency] private static partial PhysicsWorld Physics { get; }

    /// <summary>On the server, lets the player pass obstacles, on the server and on clients.</summary>
    public void StartPlayerObstaclePass()
    {
        if (!IsServer)
            return;

        SetStartObstaclePass();
        RpcStartPlayerObstaclePass();
    }

    /// <summary>On the server, ends the passing of obstacles, on the server and on clients.</summary>
    public void StopPlayerObstaclePass()
    {
        if (!IsServer)
            return;

        // Cleared, so that a dead player does not pass obstacles again after the respawn.
        _onDieIsIgnoringColliders = false;
        StopObstaclePass();
        RpcStopPlayerObstaclePass();
    }

    /// <summary>Lets the player pass obstacles on this machine only.</summary>
    public void SetStartObstaclePass() => _isIgnoringColliders = true;

    public void StopObstaclePass()
    {
        foreach (var obstacle in _ignoredColliders)
        {
            if (obstacle.Exists() && _playerCollider.Exists())
                Physics.IgnoreCollision(_playerCollider, obstacle, ignore: false);
        }

        _ignoredColliders.Clear();
        _isIgnoringColliders = false;
    }

    public void FixedUpdateLoop()
    {
        if (!_isIgnoringColliders || !_playerCollider.Exists())
            return;

        var count = Physics.OverlapSphere(Transform.Position, Reach, _overlapColliders, _obstaclePassLayerMask);
        foreach (var obstacle in _overlapColliders.AsSpan(0, count))
        {
            if (obstacle != _playerCollider && _ignoredColliders.Add(obstacle))
                Physics.IgnoreCollision(_playerCollider, obstacle);
        }
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        _onDieIsIgnoringColliders = _isIgnoringColliders;
        if (_isIgnoringColliders)
            StopObstaclePass();
    }

    public void OnRevive()
    {
        if (_onDieIsIgnoringColliders)
            StartPlayerObstaclePass();
    }

    [ClientCall] public partial void RpcStartPlayerObstaclePass();

    [ClientCall] public partial void RpcStopPlayerObstaclePass();

    protected override void AwakeCallback()
    {
        _obstaclePassLayerMask = LayerMask.Of("ObstacleProjectilePass");
        _playerCollider = GetComponent<Collider>()!;
    }

    private void OnRpcStartPlayerObstaclePass() => SetStartObstaclePass();

    private void OnRpcStopPlayerObstaclePass() => StopObstaclePass();
}
