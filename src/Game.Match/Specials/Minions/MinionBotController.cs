using System.Numerics;
using Game.Match.Bots;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Specials;

/// <summary>Leads a creature that does what its owner's special tells it, and never thinks of anything else.</summary>
[Reusable]
public abstract partial class MinionBotController : PlayerBotController
{
    /// <summary>How far before a target a creature stops.</summary>
    private const float DistanceToTarget = 1.5f;

    private const float ShortestDirection = 0.00001f;
    private const float SecondsOnGround = 0.01f;

    /// <summary>Raised on the server when the creature dies.</summary>
    public event Action<MinionBotController>? Died;

    protected HealthController? Enemy { get; private set; }

    /// <summary>It has somebody to go to, instead of a place.</summary>
    protected bool Follows => Enemy.Exists();

    public override void FixedUpdateLoop()
    {
        if (!Referee.Exists() || Referee.State != Flow.MatchState.Running || Health.IsDead())
            return;

        Think();
        if (Movement.Exists())
            Walk();
    }

    /// <summary>Nobody helps a creature up.</summary>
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
        Minion.Leave(Player).Forget();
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

    /// <summary>Heads for a place a little before another one.</summary>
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
