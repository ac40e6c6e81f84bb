using Engine.Physics;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Instincts;

/// <summary>An instinct that affects all enemies around its owner at once.</summary>
public abstract partial class PulsePrimalInstinct : PrimalInstinct
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const int MostPlayers = 50;

    [Field] protected float Radius { get; private set; } = 3;

    /// <summary>The scale of the effect for a pulse with a radius of one world unit.</summary>
    protected virtual float EffectScale => 0.3f;

    /// <summary>The layers of obstacles that protect the players behind them.</summary>
    protected virtual int Walls => GameplayHelper.ObstacleMask;

    /// <summary>On the server, finds the living enemies within reach that are not behind a wall.</summary>
    protected List<PlayerController> FindEnemies()
    {
        var enemies = new List<PlayerController>();
        var near = new Collider[MostPlayers];
        foreach (var collider in near.AsSpan(0, Physics.OverlapSphere(Transform.Position, Radius, near, GameplayHelper.PlayerMask)))
        {
            if (collider.GetComponent<PlayerController>() is { } player && IsTarget(player))
                enemies.Add(player);
        }

        return enemies;
    }

    protected virtual bool IsTarget(PlayerController player) =>
        player.NetId != NetId
        && !Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false)
        && player.GetComponent<HealthController>() is { } health
        && !health.IsDead()
        && player.GetComponent<MovementController>().Exists()
        && !GameplayHelper.IsBetween(Walls, SceneObject, player.SceneObject);

    /// <summary>On the server, shows the pulse to all clients that see the owner.</summary>
    protected void Show()
    {
        RpcResetEffect(Radius * EffectScale);
        RpcPlayEffect();
    }
}
