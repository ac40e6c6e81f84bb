using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Collections;

namespace Game.Match.Arena;

/// <summary>Provides spawn points for the two teams of a death match, on opposite sides of the arena.</summary>
/// <remarks>The component of the template can be used directly, because its positions need no copy in the match.</remarks>
public sealed partial class DeathmatchSpawnController : Component
{
    private const float Clearance = 1.5f;

    /// <summary>Spawn areas of the first team. The scale of each is its radius in world units.</summary>
    [Field] public List<Transform> SpawnTeamA { get; set; } = [];

    /// <inheritdoc cref="SpawnTeamA"/>
    [Field] public List<Transform> SpawnTeamB { get; set; } = [];

    public Vector3 GetRandomTeamSpawnPoint(string teamId)
    {
        var teams = GameCore.TeamManager;
        return GetRandomSpawnPoint(teams is not { TeamIds: [var first, ..] } || teams.GetTeamId(teamId) == first);
    }

    public Vector3 GetRandomSpawnPoint(bool isTeamA)
    {
        var place = (isTeamA ? SpawnTeamA : SpawnTeamB).Random(GameCore.GameRandom)!;
        return PhysicsHelper.GetRandomPointInPlane(
            place.Position, place.LossyScale.X, GameplayHelper.PlayerMask | GameplayHelper.DroppableMask, Clearance, GameCore.GameRandom, GameplayHelper.ObstacleHitMask);
    }
}
