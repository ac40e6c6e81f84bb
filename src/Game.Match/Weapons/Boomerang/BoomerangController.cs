/*
 * Steers a boomerang between two ends, the thrower's place and the target's, and turns it around
 * once. StartCallback sets both ends and the first curve. In each tick on the server, Follow
 * updates the ends, Fly takes a step and Hit delivers the hits at the new place, in this order.
 * The way back begins when Fly reaches the target or Hit strikes the followed player. The flight
 * is over at the thrower or at an object that is no player.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Flies in a curve to a place, or follows a player near it, and returns to its thrower. Hits everything that it touches.</summary>
/// <remarks>Only the server moves it. <see cref="Movement.SimpleMovementController"/> sends clients its position.</remarks>
[Spawned]
[Reusable]
public sealed partial class BoomerangController : GameNetworkBehaviour, IGameFixedUpdateObserver, ICollisionCheckerInterface
{
    private const float Height = 1;

    /// <summary>The share of the curve that remains after each tick.</summary>
    private const float CurveKeptPerTick = 0.95f;

    private HitController _hitController = null!;
    /// <summary>
    /// The thrower's last known place. It remains the goal of the way back if the thrower no longer
    /// exists.
    /// </summary>
    private Vector3 _home;
    private Vector3 _target;
    /// <summary>
    /// A sideways vector that is added to the unit direction of flight. It shrinks with each tick,
    /// so the path becomes straighter.
    /// </summary>
    private Vector3 _curve;
    private SceneObject? _thrower;
    private Collider? _prey;
    /// <summary>
    /// Becomes false for the rest of the flight once the target leaves the follow range.
    /// </summary>
    private bool _isFollowing;
    private bool _isReturning;

    [Sync] public partial BoomerangProperties BoomerangProperties { get; private set; }

    /// <summary>The place to which the boomerang flies at present.</summary>
    public Vector3 TargetPosition => _isReturning ? _home : _target;

    /// <summary>
    /// The two ends swap their roles when the boomerang turns around.
    /// </summary>
    public Vector3 FromPosition => _isReturning ? _target : _home;

    /// <summary>On the server, sets the properties before the boomerang is spawned.</summary>
    public void SetupBoomerang(BoomerangProperties boomerangProperties) => BoomerangProperties = boomerangProperties;

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        Follow();
        var isOver = Fly();
        // Hit stands first so that it runs in the last tick, too. The other way round, a boomerang
        // that has arrived would skip its hits.
        if (Hit() || isOver)
        {
            Enabled = false;
            Unspawn();
        }
    }

    public bool CollideWithPoint(Vector3 point) => Vector3.Distance(Transform.Position, point) <= BoomerangProperties.BoomerangRadius;

    public bool CollidingWithCollider(Collider otherCollider) => _hitController.Reaches(otherCollider, BoomerangProperties.BoomerangRadius, BoomerangProperties.PlayerNetId, Tick);

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;

    protected override void StartCallback()
    {
        _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstaclesProjectileHitMask);
        _home = Transform.Position with { Y = Height };
        _target = BoomerangProperties.TargetPosition.ToVector3() with { Y = Height };
        _isFollowing = true;
        _thrower = GameNetworkHelper.GetObjectFromNetIdValue(BoomerangProperties.PlayerNetId);
        _prey = BoomerangProperties.HasTarget ? GameNetworkHelper.GetObjectFromNetIdValue<Collider>(BoomerangProperties.TargetNetId) : null;
        // Needs both ends, so it comes after they are set.
        Curve();
    }

    /// <summary>
    /// Leaves a zero vector as it is, because Vector3.Normalize would turn it into NaN, which would
    /// spoil the position for good.
    /// </summary>
    private static Vector3 Normalize(Vector3 way) => way == Vector3.Zero ? way : Vector3.Normalize(way);

    /// <summary>Updates both ends of the path, which follow the thrower and the target.</summary>
    private void Follow()
    {
        if (_thrower.Exists())
            _home = _thrower.Transform.Position with { Y = Height };
        if (!_isFollowing || !_prey.Exists())
            return;

        var place = _prey.Transform.Position;
        // Measured from the place aimed at when thrown, not from the boomerang. With a follow
        // range of 3, a target 4 away from there is lost, and the boomerang flies on to its last
        // place within range.
        _isFollowing = Vector3.Distance(place, BoomerangProperties.TargetPosition.ToVector3()) <= BoomerangProperties.FollowRange;
        if (_isFollowing)
            _target = place with { Y = Height };
    }

    /// <returns>Whether the boomerang is back at its thrower.</returns>
    private bool Fly()
    {
        // Also applies before the first step. After 14 ticks about half of the curve is left.
        _curve *= CurveKeptPerTick;
        var way = TargetPosition - Transform.Position;
        // Speed is the distance per tick. Normalizing the sum again lets the curve change the
        // direction but not the speed: a way of (0, 0, 1) with a curve of (0.75, 0, 0) gives (0.6,
        // 0, 0.8).
        var step = BoomerangProperties.Speed * Normalize(Normalize(way) + _curve);
        // When less than a step remains, the boomerang goes exactly to the end, so it does not fly
        // past it and back.
        Transform.Position += way.LengthSquared() < step.LengthSquared() ? way : step;
        // Being within its radius counts as arrival, both at the target and at the thrower.
        if (Vector3.Distance(Transform.Position, TargetPosition) > BoomerangProperties.BoomerangRadius)
            return false;

        if (_isReturning)
            return true;

        TurnAround();
        return false;
    }

    private void TurnAround()
    {
        // Set before Curve, which reads the ends that this swaps.
        _isReturning = true;
        Curve();
    }

    private void Curve()
    {
        // If both ends are the same place, this is zero and the path gets no curve.
        var ahead = Normalize((TargetPosition - FromPosition) with { Y = 0 });
        // A quarter turn of the direction: (0, 0, 1) gives (1, 0, 0), and the way back along (0,
        // 0, -1) gives (-1, 0, 0). The two ways therefore bend to opposite sides and form a loop.
        _curve = BoomerangProperties.CurveScale * new Vector3(ahead.Z, 0, -ahead.X);
    }

    /// <returns>Whether the boomerang hit an object that is no player, and breaks.</returns>
    private bool Hit()
    {
        var boomerang = BoomerangProperties;
        var hits = _hitController.CheckHitColliders(boomerang.BoomerangRadius, boomerang.PlayerNetId, Tick, rayCastLayer: 0, reduceHitRadiusOnObstacle: false);
        var isBroken = false;
        // Only the first entries, as many as the check reports, belong to this tick.
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, hits))
        {
            var data = new HitData(
                boomerang.PlayerNetId,
                boomerang.AttackId,
                boomerang.Damage,
                boomerang.Knockback,
                hit.HitDir,
                hit.HitPoint,
                0,
                SkillCategory.Boomerang,
                SkillSubCategory.None,
                boomerang.IsCritical,
                boomerang.StatusShootArray);
            HitDelivery.Deliver(hit, data, _thrower, SkillCategory.Boomerang);
            // The check for the way back keeps a second hit on the same player from starting the
            // curve anew.
            if (!_isReturning && hit.HitCollider == _prey)
                TurnAround();

            // Collected rather than returned at once, so that all hits of the tick are delivered
            // even if the first one breaks the boomerang.
            isBroken |= !hit.HitCollider.GetComponent<Players.PlayerController>().Exists();
        }

        return isBroken;
    }
}
