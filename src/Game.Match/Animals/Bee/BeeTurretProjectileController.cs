using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>A wax projectile of the bee's turret. It slows down along the way and hits the first enemy or wall.</summary>
/// <remarks>Server and clients compute the same flight. Only the server decides about hits.</remarks>
[Spawned]
[Reusable]
public sealed partial class BeeTurretProjectileController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private const float FirstSpeed = 1.8f;
    private const float SpeedLoss = 0.8f;

    [Field] private BeeTurretParameters _parameters = null!;

    private HitController _hitController = null!;
    private bool _isOver;

    [Sync] public partial BeeTurretShot Shot { get; private set; }

    private float SpeedPerTick => _parameters.ProjectileSpeed / GameConstants.TicksPerSecond;

    private int TicksToLive => (int)MathF.Ceiling(_parameters.TurretRange / SpeedPerTick);

    /// <summary>On the server, sets the shot before the object is spawned.</summary>
    public void Setup(BeeTurretShot shot) => Shot = shot;

    /// <summary>Returns the position after a number of ticks. The speed falls from almost twice the average to almost zero.</summary>
    public Vector3 GetPosition(float ticks)
    {
        var time = Math.Clamp(ticks, 0, TicksToLive);
        return Shot.Origin + Shot.Direction * (SpeedPerTick * (FirstSpeed * time - SpeedLoss * time * time / TicksToLive));
    }

    public void FixedUpdateLoop()
    {
        if (_isOver)
            return;

        var ticks = Tick - Shot.SpawnTick;
        Transform.Position = GetPosition(ticks);
        if (!IsServer)
            return;

        if (ticks > TicksToLive || !Shot.HasBee || Strikes(GetPosition(ticks - 1)))
        {
            _isOver = true;
            Unspawn();
        }
    }

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;

    private bool Strikes(Vector3 before)
    {
        _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);
        var count = _hitController.CheckHitColliders(
            _parameters.ProjectileRadius, Shot.BeeNetId, Tick, rayCastLayer: 0, reduceHitRadiusOnObstacle: true, Transform.Position, before);
        if (count == 0)
            return false;

        var struck = _hitController.HittingInfo[0];
        HitDelivery.Deliver(struck.HitCollider.SceneObject, new HitData(
            Shot.TurretNetId, -1, _parameters.ProjectileDamage, 0, Shot.Direction, struck.HitPoint, 0, SkillCategory.Special, SkillSubCategory.BeeTurretProjectile, false, []));
        return true;
    }
}
