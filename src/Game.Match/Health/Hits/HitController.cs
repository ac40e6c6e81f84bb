using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Collections;

namespace Game.Match.Health;

/// <summary>Finds the objects that an attack hits, at the positions which the attacker saw.</summary>
/// <remarks>Results are valid until the next test by the same component.</remarks>
[Reusable]
public sealed partial class HitController : GameBehaviour
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>
    /// The most colliders around an attack. About fifty obstacles stand around it in the densest places of an arena. Players are newer than the
    /// obstacles, and would be the first to be left out.
    /// </summary>
    private const int MostCandidates = 256;

    /// <summary>Greatest distance in world units that a target can have moved since the attacker saw it.</summary>
    private const float MostDistanceMoved = 9;

    /// <summary>Divisor for the radius of an attack against objects that are no players, for attacks that ask for it.</summary>
    public const float ObstacleDivisor = 3;

    private const string IgnoredTag = "IgnoreLogic";

    private int _collisionMask;

    /// <summary>The hits of the last test; entries beyond its count are outdated.</summary>
    /// <remarks>Grows as needed: each shot has a component of its own, and most shots hit one object.</remarks>
    [Kept] public HitInfo[] HittingInfo { get; private set; } = [];

    [Dependency] private static partial Candidates Found { get; }

    [Dependency] private static partial PhysicsWorld Physics { get; }

    public void SetCollisionMask(int mask) => _collisionMask = mask;

    /// <summary>Whether an object, or its owner, is in the attacker's team.</summary>
    public static bool IsAlly(Collider collider, uint attackerId)
    {
        var owner = collider.GetComponent<IPlayerOwner>() is { } owned ? GameNetworkHelper.GetObjectFromNetIdValue(owned.GetOwnerId()) : null;
        var identity = (owner.Exists() ? owner : collider.SceneObject).GetComponent<NetworkIdentity>();
        return identity.Exists() && Core.RefereeHolder.IsSameTeam(identity.NetId, attackerId, strongOnly: false);
    }

    /// <summary>Finds the colliders that a circle touches, or a circle that moved from the second position to the first.</summary>
    /// <param name="radius">The radius of the attack in world units.</param>
    /// <param name="attackerId">The network id of the attacker, whose team is spared.</param>
    /// <param name="checkTick">The tick whose positions the attacker saw.</param>
    /// <param name="rayCastLayer">The layers of obstacles that protect targets behind them; 0 for none.</param>
    /// <param name="reduceHitRadiusOnObstacle">Whether the radius is smaller against objects that are no players.</param>
    /// <param name="firstPosition">The centre of the attack; null for the object's own position.</param>
    /// <param name="secondPosition">The previous position of a moving attack.</param>
    /// <param name="additionalLayerMask">Further layers to search.</param>
    /// <param name="isIncludeAllies">Whether to hit the attacker's team as well.</param>
    /// <returns>The number of valid entries in <see cref="HittingInfo"/>.</returns>
    public int CheckHitColliders(
        float radius,
        uint attackerId,
        int checkTick,
        int rayCastLayer,
        bool reduceHitRadiusOnObstacle,
        Vector3? firstPosition = null,
        Vector3? secondPosition = null,
        int additionalLayerMask = 0,
        bool isIncludeAllies = false)
    {
        var center = firstPosition ?? Transform.Position;
        var candidates = Physics.OverlapSphere(center, radius + MostDistanceMoved, Found.Colliders, additionalLayerMask | _collisionMask, TriggerQuery.Collide);
        return Test(candidates, radius, attackerId, checkTick, rayCastLayer, reduceHitRadiusOnObstacle, center, secondPosition, isIncludeAllies);
    }

    /// <summary>Finds the colliders that a thin line across the attacker touches.</summary>
    public int CheckHitCollidersLeftRight(
        float length, Quaternion rotation, uint attackerId, int checkTick, int rayCastLayer, Vector3? position = null, bool isIncludeAllies = false)
    {
        var center = position ?? Transform.Position;
        var candidates = Physics.OverlapBox(center, new Vector3(length, 0.1f, 1), rotation, Found.Colliders, _collisionMask, TriggerQuery.Collide);
        return Test(candidates, length, attackerId, checkTick, rayCastLayer, reduceHitRadiusOnObstacle: false, center, null, isIncludeAllies);
    }

    /// <summary>Whether an attack from the object's position would hit a collider now.</summary>
    public bool Reaches(Collider collider, float radius, uint attackerId, int checkTick, int rayCastLayer = 0) =>
        IsHittingCollider(out _, collider, radius, attackerId, checkTick, rayCastLayer, reduceHitRadiusOnObstacle: false);

    /// <summary>Finds the hits of an attack, the nearest first. The result is valid until the next test.</summary>
    public ReadOnlySpan<HitInfo> GetNearestListEligibleTarget(
        float radius,
        uint attackerId,
        int checkTick,
        int rayCastLayer,
        bool reduceHitRadiusOnObstacle,
        Vector3? firstPosition = null,
        Vector3? secondPosition = null,
        bool isIncludeAllies = false)
    {
        var count = CheckHitColliders(
            radius, attackerId, checkTick, rayCastLayer, reduceHitRadiusOnObstacle, firstPosition, secondPosition, 0, isIncludeAllies);
        var found = HittingInfo.AsSpan(0, count);
        for (var i = 1; i < count; i++)
        {
            for (var j = i; j > 0 && DistanceTo(found[j]) < DistanceTo(found[j - 1]); j--)
                (found[j], found[j - 1]) = (found[j - 1], found[j]);
        }

        return found;

        float DistanceTo(in HitInfo hit) => Vector3.Distance(hit.HitCollider.Transform.Position, Transform.Position);
    }

    /// <summary>Returns the first result of the last test that cannot dodge, and notifies all targets that dodge.</summary>
    public HitInfo? NotifyDodgesAndReturnFirstNonDodgeableHit(int numberOfHits)
    {
        HitInfo? first = null;
        foreach (var hit in HittingInfo.AsSpan(0, numberOfHits))
        {
            if (!hit.HitCollider.Exists())
                continue;

            if (hit.HitCollider.GetComponent<IDodgeable>() is not { } dodgeable || !dodgeable.CanDodge())
                first ??= hit;
            else if (hit.HitCollider.GetComponent<IDodge>() is { } dodge)
                dodge.OnDodge();
        }

        return first;
    }

    protected override void AwakeCallback() => _collisionMask = PhysicsHelper.GetCollisionMaskFromLayer(SceneObject.Layer);

    private int Test(
        int candidates, float radius, uint attackerId, int checkTick, int rayCastLayer, bool reduceHitRadiusOnObstacle, Vector3 center, Vector3? secondPosition, bool isIncludeAlly)
    {
        var hits = 0;
        foreach (var candidate in Found.Colliders.AsSpan(0, candidates))
        {
            if (IsOutOfSight(candidate) || !IsHittingCollider(
                out var hit, candidate, radius, attackerId, checkTick, rayCastLayer, reduceHitRadiusOnObstacle, center, secondPosition, isIncludeAlly))
                continue;

            if (hits == HittingInfo.Length)
            {
                var more = new HitInfo[Math.Max(2, hits * 2)];
                HittingInfo.CopyTo(more, 0);
                HittingInfo = more;
            }

            HittingInfo[hits++] = hit;
        }

        if (secondPosition is { } start)
            SortByDistance(HittingInfo.AsSpan(0, hits), start);

        // Cleared, so that no colliders of a finished match stay in memory.
        Found.Colliders.AsSpan(0, candidates).Clear();
        return hits;
    }

    /// <summary>Whether a target is hidden from this client. The client's prediction cannot know which hidden players an attack will hit.</summary>
    private static bool IsOutOfSight(Collider candidate) => !GameCore.IsServer && candidate.GetComponent<VisibilityController>() is { IsOutOfSight: true };

    /// <summary>Sorts hits by their distance from the start, so that a wall is hit before the player behind it.</summary>
    private static void SortByDistance(Span<HitInfo> hits, Vector3 start)
    {
        for (var i = 1; i < hits.Length; i++)
        {
            var hit = hits[i];
            var distance = Vector3.DistanceSquared(hit.HitPoint, start);
            var place = i;
            for (; place > 0 && Vector3.DistanceSquared(hits[place - 1].HitPoint, start) > distance; place--)
                hits[place] = hits[place - 1];

            hits[place] = hit;
        }
    }

    /// <summary>A buffer for the colliders of a test, which all components share because no two tests run at the same time.</summary>
    private sealed class Candidates
    {
        public Collider[] Colliders { get; } = new Collider[MostCandidates];
    }
}
