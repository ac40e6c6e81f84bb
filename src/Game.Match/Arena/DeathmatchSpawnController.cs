using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Collections;

namespace Game.Match.Arena;

/// <summary>Provides spawn points for the two teams of a death match, on opposite sides of the arena.</summary>
public sealed partial class DeathmatchSpawnController : Behaviour
{
    private const float Clearance = 1.5f;

    /// <summary>Spawn areas on one side. The scale of each is its radius in world units.</summary>
    [Field] public List<Transform> SpawnTeamA { get; set; } = [];

    /// <inheritdoc cref="SpawnTeamA"/>
    [Field] public List<Transform> SpawnTeamB { get; set; } = [];

    /// <summary>Whether the teams have changed sides. This is drawn for each match, because one side is always a little better.</summary>
    private bool _isSwapped;

    /// <summary>The first team that has come. Bots enter the table of teams only when the match begins.</summary>
    private string? _firstTeam;

    public Vector3 GetRandomTeamSpawnPoint(string teamId)
    {
        _firstTeam ??= teamId;
        return GetRandomSpawnPoint(GameCore.TeamManager is { TeamIds: [var first, ..] } teams ? teams.GetTeamId(teamId) == first : teamId == _firstTeam);
    }

    /// <param name="isTeamA">Whether the point is for the first team.</param>
    public Vector3 GetRandomSpawnPoint(bool isTeamA)
    {
        var place = (isTeamA != _isSwapped ? SpawnTeamA : SpawnTeamB).Random(GameCore.GameRandom)!;
        return PhysicsHelper.GetRandomPointInPlane(
            place.Position, place.LossyScale.X, GameplayHelper.PlayerMask | GameplayHelper.DroppableMask, Clearance, GameCore.GameRandom, GameplayHelper.ObstacleHitMask);
    }

    protected override void Awake() => _isSwapped = GameCore.GameRandom.Next(2) > 0;
}
