/*
 * Drives one bird for the OxPeckerCommandController that commands it. The commander sets a goal
 * through SetTarget, either a place or a player, and the behaviour tree then runs Patrol or Tend;
 * with neither goal it asks the commander to call the birds back. Walk does the flying towards the
 * same goal. Finds and endings go through the commander, whose SendTo redirects the whole flock
 * and not just this bird. SetComponents has to run first, because the tree and Walk both use the
 * commander.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Bots;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Controls an oxpecker. It flies to a target, and heals an ally or hurts an enemy there.</summary>
[Reusable]
public sealed partial class OxPeckerBotController : MinionBotController
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const float TreeTime = 0.1f;
    private const int TicksBetweenLooks = 4;
    private const float Arrival = 0.25f;

    private OxPeckerCommandController _commander = null!;
    /// <summary>
    /// Null while the bird follows a player; each SetTarget overload drops the goal that the other
    /// one sets.
    /// </summary>
    private Vector3? _place;
    /// <summary>
    /// Zero until the bird reaches the place, so the flight there does not use up search time.
    /// </summary>
    private int _patrolEndTick;
    private int _nextLookTick;
    private int _nextActionTick;
    private BotPlayMode _mode = BotPlayMode.Idle;

    public void SetComponents(OxPeckerCommandController commander) => _commander = commander;

    /// <summary>Sends the bird to a place, where it looks for a target.</summary>
    public void SetTarget(Vector3 place)
    {
        Follow(null);
        (_place, _patrolEndTick) = (place, 0);
    }

    /// <summary>Sends the bird to a player, to heal or to hurt them.</summary>
    public void SetTarget(HealthController target)
    {
        _place = null;
        Follow(target);
    }

    /// <summary>The probability of an attack: above 1, so that the bird always attacks.</summary>
    public override float GetAttackProb() => 1.1f;

    /// <summary>
    /// The order is the priority: a followed player comes before a place, and the call back is left
    /// for a bird that has neither.
    /// </summary>
    protected override BehaviourTree CreateBehaviourTree() => new(
        TreeTime,
        static () => { },
        new SelectorNode(
            new ConditionNode(() => Follows, new ActionNode(Tend)),
            new ConditionNode(() => _place != null, new ActionNode(Patrol)),
            new ActionNode(() => _commander.CallBack())));

    /// <summary>Flies in a straight line, or along a path around walls.</summary>
    protected override void Walk()
    {
        // A followed player's position is read anew on each call, so the bird keeps up with a
        // moving target.
        if ((Follows ? Enemy!.Transform.Position : _place) is not { } middle || !CanMove)
            return;

        // The seat gives each bird its own spot around the middle, so they do not all steer to one
        // point.
        var way = middle + _commander.SeatOf(this) - Transform.Position;
        if (way.Length() < Arrival)
            return;

        // The ray ends at the seat, so a wall behind it does not count as blocking.
        var isBlocked = Physics.Raycast(Transform.Position, way, way.Length(), GameplayHelper.ObstaclesProjectileHitMask);
        // A bird that is blocked and has no path yet stays where it is.
        if (!isBlocked)
            Route.Step(Vector2.Normalize(way.ToVector2()));
        else if (Path.HasPath)
            Route.Step(Path.GetMoveDirection());
    }

    private void Tend()
    {
        // Despite its name, Enemy can also be an ally or the hippo itself, because SendTo passes
        // each of them to SetTarget.
        var target = Enemy!;
        if (target.IsDead() || target.GetComponent<PlayerStatusController>() is { Status: PlayerStatus.Flying })
        {
            Show(BotPlayMode.Idle);
            _commander.CallBack();
            return;
        }

        Approach(target.Transform.Position);
        if (DistanceTo(target.Transform.Position) > _commander.MinMinionAttackRange)
        {
            Show(BotPlayMode.Idle);
            return;
        }

        // Healing and attacking share this wait, so a switch of target does not let the bird act
        // sooner.
        if (GameCore.Tick < _nextActionTick)
            return;

        if (_commander.IsFriend(target))
            Heal(target);
        else if (Inventory.CanUseSkill(InventorySlotType.FirstWeapon))
            Attack(target);
    }

    private void Heal(HealthController target)
    {
        // The wait also starts when the target has full health, so a wound taken just afterwards
        // is healed only when HealWaitTime has passed.
        _nextActionTick = GameCore.Tick + TicksOf(_commander.HealWaitTime);
        Show(target.IsFullHp ? BotPlayMode.Idle : BotPlayMode.Support);
        if (!target.IsFullHp)
            target.Heal(_commander.HealAmount, ChangeHealthOrigin.HealOxpecker, force: false);
    }

    private void Attack(HealthController target)
    {
        _nextActionTick = GameCore.Tick + TicksOf(_commander.AttackWaitTime);
        Show(BotPlayMode.Attack);
        Combat.AttackTarget(attackPlayer: !CheckTargetIsBot(target.SceneObject));
    }

    private void Patrol()
    {
        Show(BotPlayMode.Idle);
        Approach(_place!.Value);
        if (DistanceTo(_place.Value) > _commander.MinMinionAttackRange)
            return;

        // Set once on arrival; a new place resets it to 0 and so grants the full time again.
        if (_patrolEndTick == 0)
            _patrolEndTick = GameCore.Tick + TicksOf(_commander.MaxPatrolTime);

        if (GameCore.Tick > _patrolEndTick)
        {
            _commander.CallBack();
        }
        else if (GameCore.Tick >= _nextLookTick)
        {
            _nextLookTick = GameCore.Tick + TicksBetweenLooks;
            // The search covers the area around the commanded place, not around the bird. SendTo
            // also reaches this bird, which clears its place and ends the patrol.
            if (_commander.FindTarget() is var found && found.Exists())
                _commander.SendTo(found);
        }
    }

    private void Show(BotPlayMode mode)
    {
        // The commander holds one mode for the whole flock, so a bird reports only its own changes
        // and the latest report wins.
        if (_mode == mode)
            return;

        _mode = mode;
        _commander.ShowMode(mode);
    }

    private static int TicksOf(float seconds) => (int)MathF.Round(seconds * GameConstants.TicksPerSecond);
}
