using System.Numerics;
using Game.Match.Bots;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Controls one of the rat's minions: it walks to a place or chases an enemy.</summary>
[Reusable]
public sealed partial class RatMinionBotController : MinionBotController
{
    private const float TreeTime = 0.1f;
    private const float BiteDistance = 5;
    private const float Arrival = 0.5f;

    private Vector3? _place;

    /// <summary>Sends the minion to a place.</summary>
    public void SetTarget(Vector3 place)
    {
        Follow(null);
        _place = place;
    }

    /// <summary>Lets the minion chase an enemy until it gets another order.</summary>
    public void SetEnemyTarget(HealthController enemy)
    {
        _place = null;
        Follow(enemy);
    }

    /// <summary>Lets the minion stay where it is.</summary>
    public void Forget()
    {
        Follow(null);
        _place = null;
    }

    protected override BehaviourTree CreateBehaviourTree() => new(
        TreeTime,
        static () => { },
        new SelectorNode(
            new ConditionNode(() => Follows, new ActionNode(Fight)),
            new ConditionNode(() => _place != null, new ActionNode(() => Path.SetTarget(_place!.Value)))));

    protected override void Walk()
    {
        if ((Follows || _place != null) && Path.HasPath && CanMove && Path.DistanceToTarget() >= Arrival)
            Route.Step(Path.GetMoveDirection());
    }

    private void Fight()
    {
        if (Enemy!.IsDead())
        {
            Forget();
            return;
        }

        Approach(Enemy.Transform.Position);
        if (DistanceTo(Enemy.Transform.Position) <= BiteDistance && Inventory.CanUseSkill(InventorySlotType.FirstWeapon))
            Combat.AttackTarget(attackPlayer: !CheckTargetIsBot(Enemy.SceneObject));
    }
}
