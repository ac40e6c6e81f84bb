using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Collections;

namespace Game.Match.Arena;

/// <summary>Has the two teams of a death match come from opposite sides of the arena.</summary>
/// <remarks>Its template can be asked, too: the places do not depend on a copy in the match.</remarks>
public sealed partial class DeathmatchSpawnController : Component
{
    private const float Clearance = 1.5f;

    /// <summary>Places of the first team; the scale of each is how far around it players may come.</summary>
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
