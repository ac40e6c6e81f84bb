using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>
/// Commands the rat's minions: they stand around the player that they guard, chase an enemy, or hold a place and look for enemies there.
/// </summary>
public sealed partial class RatCommandController : MinionCommandController, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Factor for the distance of the first minion from the centre, which sets it a little apart from the ring.</summary>
    private const float FirstRatDistance = 1.2f;

    [Field] private float _radialDistance = 2;

    /// <summary>Squared distance to its place within which a minion stands still.</summary>
    [Field] private float _minDistanceError = 0.15f;

    /// <summary>Search for enemies while the minions hold a place.</summary>
    [Field] private TargetFinderAction _enemyFinder = null!;

    private Transform? _guarded;
    private HealthController? _enemy;
    private Vector3 _place;
    private float _radius;

    /// <summary>On the server, true while the minions guard a player.</summary>
    public bool IsDefenseMode => _guarded.Exists();

    public override void SetAttackMode(Vector3 position, float radius)
    {
        Watch(null);
        (_place, _radius, _guarded, _enemy) = (position, radius, null, null);
        SendToRing();
        Search(TargetFinder);
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || MinionsNetIdList.Count == 0)
            return;

        if (_radius > 0)
            Search(_enemyFinder);

        if (_enemy.Exists())
            _place = _enemy.Transform.Position;
        else if (_guarded.Exists())
            _place = _guarded.Position;

        if (!IsEnemyWorthy() || Vector3.Distance(_place, Transform.Position) > Leash || (!IsDefenseMode && _radius == 0 && !_enemy.Exists()))
            Return();

        if (IsDefenseMode)
            SendToRing();
    }

    protected override void Instruct(MinionBotController mind)
    {
        if (!IsDefenseMode && !_enemy.Exists() && _radius == 0)
            Return();

        if (_enemy.Exists())
            ((RatMinionBotController)mind).SetEnemyTarget(_enemy);
        else
            SendToRing();
    }

    protected override void Return() => Guard(Transform);

    private void Guard(Transform player)
    {
        Watch(null);
        (_place, _radius, _guarded, _enemy) = (player.Position, 0, player, null);
        SendToRing();
    }

    private void Hunt(HealthController enemy)
    {
        (_radius, _guarded, _enemy) = (0, null, enemy);
        Watch(enemy);
        foreach (var mind in Minds)
            ((RatMinionBotController)mind).SetEnemyTarget(enemy);
    }

    private void Search(TargetFinderAction finder)
    {
        var found = finder.CheckForAvailableTargets(NetId, _place, _radius, out var isAlly, out var isSelf, isBotAttacker: false);
        if (!found.Exists())
            return;

        if (isAlly || isSelf)
            Guard(found.Transform);
        else if (found.GetComponent<HealthController>() is { } enemy)
            Hunt(enemy);
    }

    /// <summary>Returns whether the minions may go on chasing their enemy, who may have died or changed teams.</summary>
    private bool IsEnemyWorthy() =>
        !_enemy.Exists() || (!_enemy.IsDead() && _enemy.PlayerController is var player && !(player.Exists() && Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false)));

    private void SendToRing()
    {
        var rats = Minds;
        for (var i = 0; i < rats.Count; i++)
        {
            var distance = i == 0 ? FirstRatDistance * _radialDistance : _radialDistance;
            var place = _place + Vector3.Transform(Transform.Forward * distance, Rotation.Yaw(i * (360 / rats.Count)));
            var rat = (RatMinionBotController)rats[i];
            if (Vector3.DistanceSquared(rat.Transform.Position, place) >= _minDistanceError)
                rat.SetTarget(PhysicsHelper.GetLanding(place));
            else
                rat.Forget();
        }
    }
}
