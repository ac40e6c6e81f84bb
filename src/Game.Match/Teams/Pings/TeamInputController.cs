using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Teams;

/// <summary>Lets a player point out an enemy, a droppable or a place to the team.</summary>
[Reusable]
public sealed partial class TeamInputController : GameNetworkBehaviour
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const float Reach = 1000;

    /// <summary>Radius in world units in which a target is found, so that players need not tap exactly.</summary>
    private const float TapRadius = 2;

    /// <summary>Fewest ticks between two marks, as each creates an object and a sound for the whole team.</summary>
    private const int TicksBetweenSigns = 4;

    private int _nextTick;
    private GameInputSystemFactory _systemFactory = null!;

    /// <summary>
    /// Points out the target or place that a ray from the screen meets. Team mates are no targets, but hide none either: only a ray through one of
    /// them has no effect. In the lobby nothing happens, because the map covers the arena.
    /// </summary>
    public void WorldRayInput(Ray ray)
    {
        if (GameCore.TeamManager is not { TeamSize: > 1 } || GameInputController.IsInLobby
            || (Physics.Raycast(ray.Origin, ray.Direction, out var hit, Reach, GameplayHelper.PlayerMask) && IsMate(hit.Collider)))
            return;

        var target = FindTarget(ray);
        if (!target.Exists())
            PointOut(ray.Origin - ray.Direction * (ray.Origin.Y / ray.Direction.Y), NotifyTeamType.Ground);
        else if (GetComponent<VisibilityController>() is { } own && own.IsVisibleBy(own) != VisibilityStatus.Invisible)
            PointOut(target.Transform.Position, (GameplayHelper.DroppableMask >> target.SceneObject.Layer & 1) != 0 ? NotifyTeamType.Droppable : NotifyTeamType.Enemy);
    }

    [ServerCall(Channel = 2)] public partial void CmdSendInput(NotifyTeamInput input);

    [TargetCall(Channel = 2)] public partial void TargetRpcBroadcastInput(NetworkConnection connection, NotifyTeamInput input);

    protected override void AwakeCallback() => _systemFactory = new GameInputSystemFactory(GetComponent<GameInputController>()!);

    /// <summary>The visible target that is nearest to a ray; null if there is none within the tap radius.</summary>
    private Collider? FindTarget(Ray ray)
    {
        var hits = new List<RaycastHit>();
        Physics.SphereCastAll(ray.Origin, TapRadius, ray.Direction, hits, Reach, GameplayHelper.PlayerMask | GameplayHelper.DroppableMask);
        return hits.Select(static hit => hit.Collider).Where(target => !IsMate(target) && IsSeen(target))
            .MinBy(target => Vector3.Cross(ray.Direction, target.Transform.Position - ray.Origin).LengthSquared());
    }

    /// <summary>Whether the player sees the target. Otherwise a ping would reveal players in bushes.</summary>
    private bool IsSeen(Collider target) =>
        target.GetComponent<VisibilityController>() is not { } visibility || GetComponent<VisibilityController>() is not { } own || visibility.IsVisibleBy(own) != VisibilityStatus.Invisible;

    private bool IsMate(Collider target) => target.GetComponent<NetworkIdentity>() is { } identity && Core.RefereeHolder.IsSameTeam(NetId, identity.NetId, strongOnly: false);

    private void PointOut(Vector3 place, NotifyTeamType type) => CmdSendInput(new NotifyTeamInput(place.ToVector2(), type));

    private void OnCmdSendInput(NotifyTeamInput input)
    {
        if (Tick < _nextTick || GameCore.TeamManager is not { } teams || !_systemFactory.CreateSystem(input, InputSide.Server).Validate(out _))
            return;

        _nextTick = Tick + TicksBetweenSigns;
        foreach (var member in teams.GetTeamObjects(NetId, strongOnly: false))
        {
            if (member.Exists() && member.GetComponent<NetworkIdentity>() is { Connection: { IsReady: true } connection })
                TargetRpcBroadcastInput(connection, input);
        }
    }

    private void OnTargetRpcBroadcastInput(NotifyTeamInput input) =>
        Core.GameInputProcessor.AddSystem(_systemFactory.CreateSystem(input, InputSide.Observer));
}

/// <summary>Holds the pings of the local player.</summary>
public sealed class TeamInputHolder : NetworkBehaviourHolder<TeamInputController>;
