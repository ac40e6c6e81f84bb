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

/// <summary>Finds what an attack of its object reaches, where the attacker saw it.</summary>
/// <remarks>Results stay until the next test of the same component.</remarks>
[Reusable]
public sealed partial class HitController : GameBehaviour
{
    [Dependency] private static partial GameCore Core { get; }

    private const int MostHits = 50;

    /// <summary>How far something can have come since the attacker saw it.</summary>
    private const float Reach = 9;

    /// <summary>By how much smaller an attack is for what nobody plays, where the attack asks for it.</summary>
    public const float ObstacleDivisor = 3;

    private const string IgnoredTag = "IgnoreLogic";

    private int _collisionMask;

    /// <summary>What the last test found; entries beyond its count are old.</summary>
    /// <remarks>Grows as needed: each shot has a component of its own, and most reach one thing.</remarks>
    [Kept] public HitInfo[] HittingInfo { get; private set; } = [];

    [Dependency] private static partial Candidates Found { get; }

    [Dependency] private static partial PhysicsWorld Physics { get; }

    public void SetCollisionMask(int mask) => _collisionMask = mask;

    /// <summary>Whether something is on the attacker's side, or belongs to somebody who is.</summary>
    public static bool IsAlly(Collider collider, uint attackerId)
    {
        var owner = collider.GetComponent<IPlayerOwner>() is { } owned ? GameNetworkHelper.GetObjectFromNetIdValue(owned.GetOwnerId()) : null;
        var identity = (owner.Exists() ? owner : collider.SceneObject).GetComponent<NetworkIdentity>();
        return identity.Exists() && Core.RefereeHolder.IsSameTeam(identity.NetId, attackerId, strongOnly: false);
    }

    /// <summary>Finds what a circle reaches, or one that went from a second position to the first.</summary>
    /// <param name="radius">The size of the attack.</param>
    /// <param name="attackerId">The network id of the attacker, whose team is spared.</param>
    /// <param name="checkTick">The tick that the attacker saw.</param>
    /// <param name="rayCastLayer">What protects those behind it; 0 for nothing.</param>
    /// <param name="reduceHitRadiusOnObstacle">What nobody plays has to be nearer.</param>
    /// <param name="firstPosition">The middle; the object's own position without one.</param>
    /// <param name="secondPosition">Where the attack was before.</param>
    /// <param name="additionalLayerMask">Further layers to look at.</param>
    /// <param name="isIncludeAllies">Spares nobody.</param>
    /// <returns>How many entries of <see cref="HittingInfo"/> count.</returns>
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
        var candidates = Physics.OverlapSphere(center, radius + Reach, Found.Colliders, additionalLayerMask | _collisionMask, TriggerQuery.Collide);
        return Test(candidates, radius, attackerId, checkTick, rayCastLayer, reduceHitRadiusOnObstacle, center, secondPosition, isIncludeAllies);
    }

    /// <summary>The same for a thin line across the attacker.</summary>
    public int CheckHitCollidersLeftRight(
        float length, Quaternion rotation, uint attackerId, int checkTick, int rayCastLayer, Vector3? position = null, bool isIncludeAllies = false)
    {
        var center = position ?? Transform.Position;
        var candidates = Physics.OverlapBox(center, new Vector3(length, 0.1f, 1), rotation, Found.Colliders, _collisionMask, TriggerQuery.Collide);
        return Test(candidates, length, attackerId, checkTick, rayCastLayer, reduceHitRadiusOnObstacle: false, center, null, isIncludeAllies);
    }

    /// <summary>Whether an attack from here reaches something, were it to strike now.</summary>
    public bool Reaches(Collider collider, float radius, uint attackerId, int checkTick, int rayCastLayer = 0) =>
        IsHittingCollider(out _, collider, radius, attackerId, checkTick, rayCastLayer, reduceHitRadiusOnObstacle: false);

    /// <summary>What an attack reaches, the nearest first. It is good until the next test.</summary>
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

    /// <summary>The first of the last test's results that cannot dodge; all who can are told to.</summary>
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

        // Nothing may hold the colliders of a match that is over.
        Found.Colliders.AsSpan(0, candidates).Clear();
        return hits;
    }

    /// <summary>A client that runs ahead of the server cannot know whom an attack will find in hiding.</summary>
    private static bool IsOutOfSight(Collider candidate) => !GameCore.IsServer && candidate.GetComponent<VisibilityController>() is { IsOutOfSight: true };

    /// <summary>Whoever stands behind a wall is not hit before it.</summary>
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

    /// <summary>What a test looks through; no two run at the same time.</summary>
    private sealed class Candidates
    {
        public Collider[] Colliders { get; } = new Collider[MostHits];
    }
}
