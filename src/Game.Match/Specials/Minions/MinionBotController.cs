using System.Numerics;
using Game.Match.Bots;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Specials;

/// <summary>Controls a minion by the orders of its owner's special, without decisions of its own.</summary>
[Reusable]
public abstract partial class MinionBotController : PlayerBotController
{
    /// <summary>Distance in world units from its target at which a minion stops.</summary>
    private const float DistanceToTarget = 1.5f;

    private const float ShortestDirection = 0.00001f;
    private const float SecondsOnGround = 0.01f;

    /// <summary>Raised on the server when the minion dies.</summary>
    public event Action<MinionBotController>? Died;

    protected HealthController? Enemy { get; private set; }

    /// <summary>Whether the target is a player, not a place.</summary>
    protected bool Follows => Enemy.Exists();

    public override void FixedUpdateLoop()
    {
        if (!Referee.Exists() || Referee.State != Flow.MatchState.Running || Health.IsDead())
            return;

        Think();
        if (Movement.Exists())
            Walk();
    }

    /// <summary>Kills the minion soon after a knock-down, as nobody can revive minions.</summary>
    public override void OnGround(SceneObject? attacker)
    {
        base.OnGround(attacker);
        DieLater().Forget();
    }

    public override void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        base.OnDied(attacker, killerWeapon);
        Died?.Invoke(this);
        Died = null;
        Minion.Leave(Player);
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Setup(Usual, BotStrategy.Noob, []);
        Memory.EquippedWeapon = InventorySlotType.FirstWeapon;
    }

    protected override bool CheckUseSpecial() => false;

    protected override void UseSpecial()
    {
    }

    protected abstract void Walk();

    protected void Follow(HealthController? target)
    {
        Enemy = target;
        Memory.Target = target.Exists() ? target.SceneObject : null;
    }

    protected float DistanceTo(Vector3 place) => Vector3.Distance(place, Transform.Position);

    /// <summary>Moves the minion to a point just before a place.</summary>
    protected void Approach(Vector3 place)
    {
        var way = Transform.Position - place;
        Path.SetTarget(way.Length() > ShortestDirection ? place + DistanceToTarget * Vector3.Normalize(way) : place);
    }

    private async Task DieLater()
    {
        await GameTask.Delay(SecondsOnGround);
        if (Health.Exists() && Health.IsOnGround)
            Health.DoOnDieLogic();
    }
}
