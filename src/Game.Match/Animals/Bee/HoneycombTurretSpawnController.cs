using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Owns the bee's turret: there is one at a time, and none without its bee.</summary>
public sealed partial class HoneycombTurretSpawnController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const float DistanceToWall = 0.45f;
    private const float Height = 0.8f;

    [Field] private BeeTurretParameters _parameters = null!;

    /// <summary>A turret is made of wax: nothing sticks to it.</summary>
    [Field] private StatusBehaviour _statusImmunity = null!;

    private PlayerController _player = null!;
    private HealthController _health = null!;
    private HoneycombTurretBotController? _turret;
    private int _nextHealTick;

    /// <summary>On the server, the turret that stands.</summary>
    public HoneycombTurretBotController? Turret => _turret.Exists() && !_turret.Health.IsDead() ? _turret : null;

    /// <summary>The turret aims at somebody.</summary>
    [Sync] public partial bool IsAiming { get; private set; }

    /// <summary>Where the turret's next shot will go.</summary>
    [Sync] public partial Vector3 Aim { get; private set; }

    /// <summary>For how long the turret will stand.</summary>
    public float SecondsLeft => (EndTick - Tick) / (float)GameConstants.TicksPerSecond;

    [Sync] private partial int EndTick { get; set; }

    private bool IsNear => Vector3.Distance(_turret!.Transform.Position, Transform.Position) < _parameters.TurretRange;

    private bool HasInstinct => PrimalInstinct.IsAwake(SceneObject);

    /// <summary>How far away the turret can stand: at most up to whatever is in the way.</summary>
    public static float FindDistance(Vector3 from, Vector3 direction, float range) =>
        direction.Length() > 1e-5f && Physics.Raycast(from + new Vector3(0, Height, 0), direction, out var hit, range, GameplayHelper.ObstacleHitMask | GameplayHelper.PlayerMask)
            ? MathF.Max(0, hit.Distance - DistanceToWall)
            : range;

    /// <summary>On the server, puts up a turret in place of the old one.</summary>
    public void Deploy(Vector3 direction, float range)
    {
        Remove();
        var ahead = direction.Length() > 1e-5f ? Vector3.Normalize(direction) : Vector3.Zero;
        var turret = Minion.Create(_player, NpcEnum.BeeTurret, Transform.Position + ahead * FindDistance(Transform.Position, ahead, range));
        _turret = turret.AddComponent<HoneycombTurretBotController>();
        _turret.SetComponents(this, _parameters);
        _turret.Died += _ => IsAiming = false;
        Minion.Join(_player, turret);
        turret.GetComponent<StatusSystem>()!.Add(_statusImmunity, null, NetId, null, Effects.EffectType.None);
        EndTick = Tick + ToTicksFromSeconds(_parameters.TurretLifeTime);
        RpcShowLife(_parameters.TurretLifeTime);
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || !Turret.Exists())
            return;

        _turret!.IsBeeClose = IsNear;
        if (Tick < _nextHealTick || !IsNear || !HasInstinct)
            return;

        _nextHealTick = Tick + ToTicksFromSeconds(_parameters.HealRateInSec);
        if (!_health.IsFullHp)
            _health.Heal(_parameters.BeeHealAmount, ChangeHealthOrigin.BeePrimal, force: false);
        if (!_turret.Health.IsFullHp)
            _turret.Health.Heal(_parameters.TurretHealAmount, ChangeHealthOrigin.BeePrimal, force: false);
    }

    /// <summary>On the server, shows everybody where the turret aims.</summary>
    public void AimAt(Vector3? place) => (IsAiming, Aim) = (place != null, place ?? Aim);

    /// <summary>On the server, lets the turret shoot at a place.</summary>
    public void Shoot(Vector3 target, bool isHoney)
    {
        var origin = _turret!.Transform.Position + new Vector3(0, Height, 0);
        var way = (target - origin) with { Y = 0 };

        // Honey does not fly over a wall.
        if (isHoney && Physics.Raycast(origin, way, out var wall, way.Length(), GameplayHelper.ObstacleMask))
            target = wall.Collider.Transform.Position;

        var shot = new BeeTurretShot(NetId, _turret.Player.NetId, origin, target with { Y = Height }, Tick);
        if (isHoney)
        {
            var bomb = Core.SceneObjectFactory.Instantiate<BeeTurretBombPuddleController>(origin, Quaternion.Identity);
            bomb.Setup(shot);
            ServerSpawnController.SpawnObject(bomb.SceneObject);
        }
        else
        {
            var projectile = Core.SceneObjectFactory.Instantiate<BeeTurretProjectileController>(origin, Quaternion.Identity);
            projectile.Setup(shot);
            ServerSpawnController.SpawnObject(projectile.SceneObject);
        }
    }

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _health = GetComponent<HealthController>()!;
    }

    /// <summary>A bee that was only knocked down keeps its turret, one that dies does not, even if it comes back.</summary>
    protected override void StartServerCallback() => _health.OnDied += (_, _, _) => Remove();

    protected override void OnDestroy()
    {
        if (IsServer)
            Remove();

        base.OnDestroy();
    }

    [ClientCall] private partial void RpcShowLife(float seconds);

    /// <summary>The player sees how long his turret will stand.</summary>
    private void OnRpcShowLife(float seconds)
    {
        foreach (var bar in SceneObject.Each<IPlayerSkillCooldown>())
            bar.StartPlayerSkillCooldown(seconds, 0);
    }

    private void Remove()
    {
        if (Turret is var standing && standing.Exists())
            standing.Health.DoOnDieLogic();

        _turret = null;
    }
}
