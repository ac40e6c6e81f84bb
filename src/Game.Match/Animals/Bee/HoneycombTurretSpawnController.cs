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

/// <summary>Manages the bee's turret. Each bee has one at a time, and none after its death.</summary>
public sealed partial class HoneycombTurretSpawnController : GameNetworkBehaviour, IGameFixedUpdateObserver, IUnspawnObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const float DistanceToWall = 0.45f;
    private const float Height = 0.8f;

    [Field] private BeeTurretParameters _parameters = null!;

    /// <summary>Makes the turret immune to statuses.</summary>
    [Field] private StatusBehaviour _statusImmunity = null!;

    private PlayerController _player = null!;
    private HealthController _health = null!;
    private HoneycombTurretBotController? _turret;
    private int _nextHealTick;

    /// <summary>On the server, the present turret; null if there is none. The object of an old one may be another bee's turret by now.</summary>
    public HoneycombTurretBotController? Turret => _turret.Exists() && _turret.Player.ParentNetId == NetId && !_turret.Health.IsDead() ? _turret : null;

    /// <summary>True while the turret aims at an enemy.</summary>
    [Sync] public partial bool IsAiming { get; private set; }

    /// <summary>Target of the turret's next shot.</summary>
    [Sync] public partial Vector3 Aim { get; private set; }

    /// <summary>Remaining lifetime of the turret in seconds.</summary>
    public float SecondsLeft => (EndTick - Tick) / (float)GameConstants.TicksPerSecond;

    [Sync] private partial int EndTick { get; set; }

    private bool IsNear => Vector3.Distance(_turret!.Transform.Position, Transform.Position) < _parameters.TurretRange;

    private bool HasInstinct => PrimalInstinct.IsAwake(SceneObject);

    /// <summary>Returns the distance at which a turret can be placed, up to the first obstacle.</summary>
    public static float FindDistance(Vector3 from, Vector3 direction, float range) =>
        GameplayHelper.MeasureWay(GameplayHelper.ObstacleHitMask | GameplayHelper.PlayerMask, from + new Vector3(0, Height, 0), direction, range, DistanceToWall);

    /// <summary>On the server, places a new turret and removes the old one.</summary>
    public void Deploy(Vector3 direction, float range)
    {
        Remove();
        var ahead = direction.Length() > 1e-5f ? Vector3.Normalize(direction) : Vector3.Zero;
        var turret = Minion.Create(_player, NpcEnum.BeeTurret, Transform.Position + ahead * FindDistance(Transform.Position, ahead, range));
        _turret = turret.AddComponent<HoneycombTurretBotController>();
        _turret.SetComponents(this, _parameters);
        _turret.Died += _ => Forget();
        Minion.Join(_player, turret);
        turret.GetComponent<StatusSystem>()!.Add(_statusImmunity, null, NetId, null, Effects.EffectType.None);
        EndTick = Tick + ToTicksFromSeconds(_parameters.TurretLifeTime);
        _player.ServerNotifyStartCooldownBar(_parameters.TurretLifeTime);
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

    /// <summary>On the server, sets the turret's aim for all clients.</summary>
    public void AimAt(Vector3? place) => (IsAiming, Aim) = (place != null, place ?? Aim);

    /// <summary>On the server, lets the turret shoot at a place.</summary>
    public void Shoot(Vector3 target, bool isHoney)
    {
        var origin = _turret!.Transform.Position + new Vector3(0, Height, 0);
        var way = (target - origin) with { Y = 0 };

        // Honey does not fly over walls.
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

    void IUnspawnObserver.OnUnspawn() => Remove();

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _health = GetComponent<HealthController>()!;
    }

    /// <summary>The turret is removed when the bee dies, even if the bee can return. A bee that is only knocked down keeps it.</summary>
    protected override void StartServerCallback() => _health.OnDied += (_, _, _) => Remove();

    private void Forget()
    {
        IsAiming = false;
        if (SecondsLeft > 0)
            _player.ServerNotifyStartCooldownBar(0);
    }

    private void Remove()
    {
        if (Turret is var standing && standing.Exists())
            standing.Health.DoOnDieLogic();

        _turret = null;
    }
}
