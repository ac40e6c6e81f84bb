/*
 * Decides on the server's ticks when the turret dies, shoots wax or throws honey. The behaviour
 * tree checks the lifetime first and then both weapons, which share one stored target. Each weapon
 * fires at the place chosen earlier and then calls Aim, which selects the next place and passes it
 * to the bee's spawn controller for display. SetComponents has to run before the tree, because it
 * supplies the bee, the parameters and the end of the lifetime.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Bots;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Controls the bee's turret. It shoots at the nearest enemy whom the turret or its bee can see.</summary>
/// <remarks>The turret selects its target right after a shot, so players who keep moving evade the next one.</remarks>
[Reusable]
public sealed partial class HoneycombTurretBotController : MinionBotController
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const float TreeTime = 0.1f;
    private static readonly Vector3 Eye = new(0, 0.8f, 0);

    private readonly Collider[] _found = new Collider[50];
    private HoneycombTurretSpawnController _bee = null!;
    private BeeTurretParameters _parameters = null!;
    private int _endTick;
    private int _nextShotTick;
    private int _nextHoneyTick;
    /// <summary>
    /// Place of the next shot, not the enemy itself, so it stays put when the enemy moves on. Null
    /// while there is no target.
    /// </summary>
    private Vector3? _aim;

    /// <summary>True while the bee is near. Only then does the turret fire honey bombs.</summary>
    public bool IsBeeClose { get; set; }

    public void SetComponents(HoneycombTurretSpawnController bee, BeeTurretParameters parameters)
    {
        (_bee, _parameters) = (bee, parameters);
        _endTick = GameCore.Tick + GameCore.ToTicksFromSeconds(parameters.TurretLifeTime);
        // The first honey bomb also waits a full interval, by default 4.5 seconds after
        // deployment.
        _nextHoneyTick = GameCore.Tick + GameCore.ToTicksFromSeconds(parameters.HoneyBombInterval);
    }

    protected override BehaviourTree CreateBehaviourTree() => new(
        TreeTime,
        static () => { },
        new SelectorNode(
            new ConditionNode(() => GameCore.Tick > _endTick, new ActionNode(Health.DoOnDieLogic)),
            new RunAllNodes(
                new ConditionNode(() => GameCore.Tick > _nextShotTick, new ActionNode(ShootWax)),
                new ConditionNode(() => IsBeeClose && GameCore.Tick > _nextHoneyTick, new ActionNode(ThrowHoney)))));

    protected override void Walk()
    {
    }

    /// <summary>
    /// Without a target the next shot tick stays as it is, so the turret searches again at each run
    /// of the tree. A target found then is shot at in a later run, not at once.
    /// </summary>
    private void ShootWax()
    {
        if (_aim is { } place)
        {
            _nextShotTick = GameCore.Tick + GameCore.ToTicks(_parameters.TurretFireRate);
            _bee.Shoot(place, isHoney: false);
        }

        Aim();
    }

    /// <summary>
    /// Aims again after the throw, which also replaces the place for the next wax shot.
    /// </summary>
    private void ThrowHoney()
    {
        if (_aim is { } place)
        {
            _nextHoneyTick = GameCore.Tick + GameCore.ToTicksFromSeconds(_parameters.HoneyBombInterval);
            _bee.Shoot(place, isHoney: true);
        }

        Aim();
    }

    private void Aim()
    {
        HealthController? best = null;
        var count = Physics.OverlapSphere(Transform.Position, _parameters.TurretRange, _found, GameplayHelper.PlayerMask);
        foreach (var collider in _found.AsSpan(0, count))
        {
            // At equal distances the enemy found first is kept.
            if (collider.GetComponent<HealthController>() is { } enemy && IsWorthy(enemy)
                && (!best.Exists() || DistanceTo(enemy.Transform.Position) < DistanceTo(best.Transform.Position)))
                best = enemy;
        }

        // Drops the references to the colliders, so that the buffer does not hold on to players
        // who are gone.
        Array.Clear(_found);
        _aim = best.Exists() ? best.Transform.Position : null;
        _bee.AimAt(_aim);
    }

    /// <summary>A log gives no cover, because the turret can destroy it.</summary>
    private bool IsWorthy(HealthController enemy)
    {
        // The ray below is cast only for living, valid and visible enemies.
        if (enemy.IsDead() || !IsAValidTarget(enemy.SceneObject) || !CanSee(enemy))
            return false;

        // The ray starts at eye height but uses the offset between the two positions, so it runs
        // parallel to the line between them and ends as far above the enemy.
        var way = enemy.Transform.Position - Transform.Position;
        return !Physics.Raycast(Transform.Position + Eye, way, out var hit, way.Length(), GameplayHelper.ObstacleMask)
            || hit.Collider.GetComponent<LogBarrierController>().Exists();
    }

    /// <summary>
    /// Being seen by either the turret or the bee is enough, and an enemy without a
    /// VisibilityController counts as seen.
    /// </summary>
    private bool CanSee(HealthController enemy) =>
        enemy.GetComponent<VisibilityController>() is not { } hidden
        || hidden.IsVisibleBy(Visibility) != VisibilityStatus.Invisible
        || hidden.IsVisibleBy(_bee.GetComponent<VisibilityController>()) != VisibilityStatus.Invisible;
}
