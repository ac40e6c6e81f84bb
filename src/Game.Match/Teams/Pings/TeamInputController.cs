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

    /// <summary>Points out the target or place that a ray from the screen meets. In the lobby nothing happens, because the map covers the arena.</summary>
    public void WorldRayInput(Ray ray)
    {
        if (GameCore.TeamManager is not { TeamSize: > 1 } || GameInputController.IsInLobby)
            return;

        var mask = GameplayHelper.PlayerMask | GameplayHelper.DroppableMask;
        if (!Physics.SphereCast(ray.Origin, TapRadius, ray.Direction, out var hit, Reach, mask) || !IsSeen(hit.Collider.SceneObject))
            PointOut(ray.Origin - ray.Direction * (ray.Origin.Y / ray.Direction.Y), NotifyTeamType.Ground);
        else if (CanPointOut(hit.Collider.SceneObject))
            PointOut(hit.Collider.Transform.Position, (GameplayHelper.DroppableMask >> hit.Collider.SceneObject.Layer & 1) != 0 ? NotifyTeamType.Droppable : NotifyTeamType.Enemy);
    }

    [ServerCall(Channel = 2)] public partial void CmdSendInput(NotifyTeamInput input);

    [TargetCall(Channel = 2)] public partial void TargetRpcBroadcastInput(NetworkConnection connection, NotifyTeamInput input);

    protected override void AwakeCallback() => _systemFactory = new GameInputSystemFactory(GetComponent<GameInputController>()!);

    /// <summary>Whether the player sees the target. Otherwise a ping would reveal players in bushes.</summary>
    private bool IsSeen(SceneObject target) =>
        target.GetComponent<VisibilityController>() is not { } visibility || GetComponent<VisibilityController>() is not { } own || visibility.IsVisibleBy(own) != VisibilityStatus.Invisible;

    /// <summary>Whether the player may point out a target: not while hidden, and no teammates.</summary>
    private bool CanPointOut(SceneObject target) =>
        GetComponent<VisibilityController>() is { } own && own.IsVisibleBy(own) != VisibilityStatus.Invisible
        && (target.GetComponent<NetworkIdentity>() is not { } identity || !Core.RefereeHolder.IsSameTeam(NetId, identity.NetId, strongOnly: false));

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
