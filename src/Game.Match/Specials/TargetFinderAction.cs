using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Visibility;

namespace Game.Match.Specials;

/// <summary>Finds the best target of a skill around a point: the nearest visible enemy and, if the asset allows them, allies and objects.</summary>
public sealed partial class TargetFinderAction : DataAsset
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const int MostColliders = 15;
    private const float FarthestDistance = 1000;

    private readonly Collider[] _found = new Collider[MostColliders];

    [Field] public LayerMask LayerMask { get; set; }
    [Field] public bool ConsiderSelf { get; set; }
    [Field] public bool ConsiderAllies { get; set; }

    /// <summary>Whether objects with health count, too.</summary>
    [Field] public bool ConsiderObjects { get; set; }

    /// <summary>Greatest distance in world units from the point at which the searching player can be their own target.</summary>
    [Field] public float ConsiderSelfRadius { get; set; }

    /// <summary>Searches for a target. Players are preferred to objects, and enemies to allies.</summary>
    /// <param name="myNetId">The network id of the searching player.</param>
    /// <param name="position">The centre of the search.</param>
    /// <param name="radius">The radius in world units.</param>
    /// <param name="isAlly">Whether the target is in the searching player's team.</param>
    /// <param name="isSelf">Whether the target is the searching player.</param>
    /// <param name="isBotAttacker">Whether other players' minions and carried children count, too.</param>
    public SceneObject? CheckForAvailableTargets(uint myNetId, Vector3 position, float radius, out bool isAlly, out bool isSelf, bool isBotAttacker)
    {
        isAlly = isSelf = false;
        if (!GameCore.MatchReferee.Exists())
            return null;

        var search = new TargetSearch(myNetId, isBotAttacker);
        Look(ref search, position, radius, LayerMask & GameplayHelper.PlayerMask);
        if (ConsiderObjects && !search.Target.Exists())
            Look(ref search, position, radius, LayerMask & ~GameplayHelper.PlayerMask);

        isAlly = search.IsAlly;
        isSelf = search.IsSelf;
        return search.Target;
    }

    private void Look(ref TargetSearch search, Vector3 position, float radius, int mask)
    {
        var count = Physics.OverlapSphere(position, radius, _found, mask);
        foreach (var collider in _found.AsSpan(0, count))
        {
            if (collider.GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.Flying })
                Consider(ref search, collider, Vector3.Distance(collider.Transform.Position, position));
        }

        Array.Clear(_found);
    }

    private void Consider(ref TargetSearch search, Collider candidate, float distance)
    {
        if (candidate.GetComponent<PlayerController>() is { } player)
            ConsiderPlayer(ref search, player, distance);
        else if (ConsiderObjects && !search.HasPlayer && distance < search.Distance && candidate.GetComponent<HealthController>() is { } && !HitController.IsAlly(candidate, search.NetId) && !search.CannotSee(candidate))
            search.Take(candidate.SceneObject, distance, isObject: true);
    }

    private void ConsiderPlayer(ref TargetSearch search, PlayerController player, float distance)
    {
        var isSelf = player.NetId == search.NetId;
        if ((player.IsChild && (!search.TakesMinions || player.ParentNetId == search.NetId)) || (!isSelf && search.CannotSee(player)))
            return;

        var isAlly = !isSelf && GameCore.TeamManager is { } teams && teams.IsSameTeam(player.NetId, search.NetId, strongOnly: false);
        if (isAlly && (!ConsiderAllies || search.HasPlayer))
            return;

        if (isSelf && (!ConsiderSelf || (search.HasPlayer && !search.IsAlly)))
            return;

        if (isSelf ? distance <= ConsiderSelfRadius : distance < search.Distance)
            search.Take(player.SceneObject, distance, isSelf: isSelf, isAlly: isAlly);
    }

    /// <summary>The best target found so far.</summary>
    private partial struct TargetSearch(uint netId, bool takesMinions)
    {
        [Dependency] private static partial NetworkSession Session { get; }

        private readonly VisibilityController? _viewer =
            Session.Find(netId) is { } identity ? identity.GetComponent<VisibilityController>() : null;

        private bool _isObject;

        public readonly uint NetId => netId;
        public readonly bool TakesMinions => takesMinions;

        public SceneObject? Target { get; private set; }
        public float Distance { get; private set; } = FarthestDistance;
        public bool IsSelf { get; private set; }
        public bool IsAlly { get; private set; }

        public readonly bool HasPlayer => Target.Exists() && !_isObject;

        public readonly bool CannotSee(Component target) =>
            _viewer.Exists() && target.GetComponent<VisibilityController>() is { } visibility && visibility.IsVisibleBy(_viewer) == VisibilityStatus.Invisible;

        public void Take(SceneObject target, float distance, bool isObject = false, bool isSelf = false, bool isAlly = false) =>
            (Target, Distance, _isObject, IsSelf, IsAlly) = (target, distance, isObject, isSelf, isAlly);
    }
}
