using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>The parameters of a search for the target of an aimed skill.</summary>
/// <param name="Attacker">The player who uses the skill.</param>
/// <param name="Filter">The conditions for targets.</param>
/// <param name="Position">The centre of the search.</param>
/// <param name="Direction">The direction of the aim as a unit vector.</param>
/// <param name="Radius">The radius in world units.</param>
/// <param name="FocusAngle">The angle in degrees within which a target is in focus.</param>
/// <param name="Priorities">The preferred kinds of targets; null to choose by the aim only.</param>
/// <param name="UsePlayerPosition">Whether distances are measured from the attacker, not from the centre.</param>
/// <param name="IgnoreFocus">Whether the direction does not matter.</param>
/// <param name="PrioritizeLowHealth">Whether targets with less health are preferred.</param>
/// <param name="IdsToIgnore">The network ids of objects that cannot be the target.</param>
public readonly record struct TargetSearch(
    PlayerController Attacker,
    TargetFilterOptions Filter,
    Vector3 Position,
    Vector3 Direction,
    float Radius,
    float FocusAngle,
    SkillPriorityOptions? Priorities = null,
    bool UsePlayerPosition = false,
    bool IgnoreFocus = false,
    bool PrioritizeLowHealth = false,
    IReadOnlyList<int>? IdsToIgnore = null);

/// <summary>Chooses the target of an aimed skill.</summary>
public sealed partial class TargetCalculator
{
    private const int MostCandidates = 200;
    private const float HalfTurn = 180;

    /// <summary>The share of health by which a target must be weaker to be preferred for it.</summary>
    private const float WeakerBy = 0.03f;

    private readonly Collider[] _found = new Collider[MostCandidates];

    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>Searches all objects around the centre.</summary>
    public Collider? Find(in TargetSearch search)
    {
        var found = _found.AsSpan(0, Physics.OverlapSphere(search.Position, search.Radius, _found, search.Filter.LayerMask.Bits));
        var chosen = Choose(found, search);
        found.Clear();
        return chosen;
    }

    /// <summary>Searches the given objects only.</summary>
    public Collider? Choose(ReadOnlySpan<Collider> candidates, in TargetSearch search)
    {
        var own = search.Attacker.GetComponent<Collider>();
        var from = search.UsePlayerPosition && own.Exists() ? own.Bounds.Center : search.Position;
        var best = default(Candidate);
        var isFocused = false;
        foreach (var collider in candidates)
        {
            if (!collider.Exists() || collider == own || Vector3.Distance(collider.Bounds.ClosestPoint(from), from) > search.Radius)
                continue;

            var way = collider.Transform.Position - from;
            var toward = way.ToDirection();
            if (!CanBeTargeted(collider, from, toward, way.Length(), search, out var health))
                continue;

            var candidate = new Candidate(
                collider,
                search.Priorities.Exists() ? search.Priorities.GetPriority(collider.SceneObject, search.Attacker) : 0,
                Vector3.Dot(search.Direction, toward),
                way.Length(),
                health.Exists() ? health.CurrentHealthAndShieldPercent : null);
            var isInFocus = candidate.Dot >= 1 - search.FocusAngle / HalfTurn;
            if (isInFocus && !isFocused && !search.IgnoreFocus)
            {
                (best, isFocused) = (candidate, true);
                continue;
            }

            var isCompared = search.IgnoreFocus || (isInFocus ? candidate.Dot > best.Dot : search.Priorities.Exists());
            if (isCompared && IsBetter(ref candidate, best, search))
                best = candidate with { Dot = best.Dot };
        }

        return WithBarrel(best.Collider);
    }

    /// <summary>Whether an obstacle stands between the attacker and the target; false for an attacker inside the target's bounds.</summary>
    public bool IsPathToTargetBlocked(Collider target, Vector3 from, Vector3 direction, float range, LayerMask cover) =>
        !target.Bounds.Contains(from) && direction != Vector3.Zero && Physics.Raycast(from, direction, out var hit, range, cover.Bits) && hit.Collider != target;

    /// <summary>Replaces a player who hides in a barrel by the barrel.</summary>
    private static Collider? WithBarrel(Collider? target)
    {
        var barrel = target.Exists() && target.GetComponent<BarrelLifespanController>() is { } hiding ? hiding.BarrelController : null;
        return barrel.Exists() && barrel.GetComponent<Collider>() is { } collider ? collider : target;
    }

    private static bool IsBetter(ref Candidate candidate, in Candidate best, in TargetSearch search)
    {
        if (!best.Collider.Exists())
            return true;

        if (candidate.Priority != best.Priority)
            return candidate.Priority > best.Priority;

        if (search.PrioritizeLowHealth && candidate.Health is { } health && best.Health is { } least)
        {
            if (health > least)
                return false;

            if (health <= least - WeakerBy)
            {
                candidate = candidate with { IsWeak = true };
                return true;
            }
        }

        return !best.IsWeak && candidate.Distance <= best.Distance;
    }

    private bool CanBeTargeted(Collider target, Vector3 from, Vector3 toward, float distance, in TargetSearch search, out HealthController? health)
    {
        var filter = search.Filter;
        health = target.GetComponent<HealthController>();
        if (search.IdsToIgnore != null && target.GetComponent<NetworkIdentity>() is { } identity && search.IdsToIgnore.Contains((int)identity.NetId))
            return false;

        if (target.GetComponent<BarrelController>() is { IsDestroy: false } barrel && IsAlly(barrel.OwnerNetworkId, search))
            return false;

        if (!filter.AffectInvisible && target.GetComponent<VisibilityController>() is { } visibility
            && visibility.IsVisibleBy(search.Attacker.GetComponent<VisibilityController>()) == VisibilityStatus.Invisible)
            return false;

        if (target.GetComponent<PlayerController>() is { } player)
        {
            if (!filter.Allows(player, health, IsAlly(player.NetId, search)))
                return false;
        }
        else if (health.Exists() ? health.IsDead() : filter.OnlyObstaclesWithHealthController)
        {
            return false;
        }

        return filter.AllowsImmunityOf(target.SceneObject)
            && !(filter.OnlyUnblockedTargets && IsPathToTargetBlocked(target, from, toward, distance, filter.BlockingLayer));
    }

    /// <summary>Whether a player is in the attacker's team, or the attacker.</summary>
    private bool IsAlly(uint netId, in TargetSearch search) =>
        netId == search.Attacker.NetId || Core.RefereeHolder.IsSameTeam(netId, search.Attacker.NetId, strongOnly: false);

    /// <param name="Collider">The target; null before the first one was found.</param>
    /// <param name="Priority">The priority of its kind, higher is better.</param>
    /// <param name="Dot">The precision of the aim. A target that replaces another one for other reasons takes over its value.</param>
    /// <param name="Distance">The distance in world units.</param>
    /// <param name="Health">The remaining share of health, including shields.</param>
    /// <param name="IsWeak">Whether the target was preferred for its low health.</param>
    private readonly record struct Candidate(Collider? Collider, int Priority, float Dot, float Distance, float? Health, bool IsWeak = false);
}
