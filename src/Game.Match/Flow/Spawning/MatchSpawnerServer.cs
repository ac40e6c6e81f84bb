using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Cheats;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Pools;
using Protos;

namespace Game.Match.Flow;

/// <summary>Makes the networked objects of a match in the loaded arena.</summary>
public sealed partial class MatchSpawnerServer
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PlayerBelongings Belongings { get; }
    [Dependency] private partial DebugOptionsCheats Cheats { get; }
    [Dependency] private partial DebugOptionsQA Tests { get; }

    private const float DistanceToTeammate = 5;

    /// <summary>
    /// Number of places near the middle that are kept for beginners, who often choose none on the map. Farther out, the fire would reach
    /// them within seconds.
    /// </summary>
    private const int InnerPlaces = 12;

    private readonly SceneObjectFactory _sceneObjectFactory;
    private readonly RandomSource _random = GameCore.GameRandom;
    private readonly List<Vector3> _playersSpawnPoint = [];
    private readonly List<(Vector3 Position, float Radius)> _guardsSpawnPoint;
    private int _playersSpawnPointIdx;
    private float _innerRadiusSquared;

    public MatchSpawnerServer(SceneObjectFactory sceneObjectFactory)
    {
        _sceneObjectFactory = sceneObjectFactory;
        SetupPlayerSpawnPoint();
        var guardPoints = Core.CurrentRuleset.GuardLandingPoints;
        _guardsSpawnPoint = guardPoints.Exists() ? LoadLandingPoints(guardPoints) : [];
        if (_guardsSpawnPoint.Count > 0)
            UniqueGuardPosition = TakeGuardArea().GetRandomPosition();

        ServerSpawnController.SpawnObject(sceneObjectFactory.Instantiate<MovementSyncController>("MovementSync", Vector3.Zero, Quaternion.Identity).SceneObject);
        ServerSpawnController.SpawnObject(sceneObjectFactory.Instantiate<LandingController>(Vector3.Zero, Quaternion.Identity).SceneObject);
        ServerSpawnController.SpawnObject(sceneObjectFactory.Instantiate<GrassBiteController>(Vector3.Zero, Quaternion.Identity).SceneObject);
        SpawnBoxes();
    }

    /// <summary>The start areas of the two teams in a death match; null in other matches.</summary>
    public DeathmatchSpawnController? Sides
    {
        get
        {
            if (!field.Exists() && Core.CurrentRuleset.PlayerSpawnPoints is var points && points.Exists() && points.GetComponent<DeathmatchSpawnController>().Exists())
                field = points.Instantiate().GetComponent<DeathmatchSpawnController>();

            return field;
        }
    }

    /// <summary>The home of the lobby's legendary guard.</summary>
    public Vector3 UniqueGuardPosition { get; }

    /// <summary>Makes the referee of the match, which is needed before the arena is loaded.</summary>
    public static MatchReferee GenerateMatchReferee(AbstractSceneObjectFactory sceneObjectFactory)
    {
        var ruleset = Core.CurrentRuleset;
        var referee = ruleset.UseLocalReferee
            ? sceneObjectFactory.Instantiate<MatchRefereeLocal>(Vector3.Zero, Quaternion.Identity)
            : sceneObjectFactory.Instantiate<MatchReferee>(Vector3.Zero, Quaternion.Identity);
        if (referee is MatchRefereeLocal local)
            local.SetMatchNumber(ruleset.MatchNumber);

        Runtime.Current.Scenes.MoveToScene(referee.SceneObject, Runtime.Current.Scenes.Persistent);
        ServerSpawnController.SpawnObject(referee.SceneObject);
        return referee;
    }

    /// <summary>Reads landing places from a template and shuffles them. Each is listed as often as it has room for guards.</summary>
    public static List<(Vector3 Position, float Radius)> LoadLandingPoints(SceneObject template)
    {
        var points = new List<(Vector3 Position, float Radius)>();
        for (var i = 0; i < template.Transform.ChildCount; i++)
        {
            var place = template.Transform.GetChild(i);
            var point = place.GetComponent<BotLandingPoint>();
            points.AddRange(Enumerable.Repeat((place.Position, point.Exists() ? point.Radius : 2), point.Exists() ? point.Quantity : 1));
        }

        points.Shuffle(GameCore.GameRandom);
        return points;
    }

    /// <summary>Makes a player's character, near a teammate if there is one. The caller spawns it.</summary>
    public SceneObject SpawnRealPlayer(GetPlayerProfileAnswer answer, SceneObject? teammate)
    {
        var profile = new PlayerProfile(answer);
        var player = _sceneObjectFactory.CreateLobbyPlayer(profile, ChoosePlayerPlace(profile.TeamId, teammate, isInner: answer.Score < PlayerEntry.BeginnersScore));
        Belongings.Give(player.GetComponent<PlayerController>()!);
        DebugInputController.Allow(player);
        if (Cheats.FullLife || Tests.FullLife)
            player.GetComponent<HealthController>()!.SetInvincible(true);

        return player;
    }

    /// <summary>Makes the spectator object for a player who died. The caller spawns it.</summary>
    public PlayerSpectatorController SpawnPlayerSpectator(Vector3 position)
    {
        var spectator = _sceneObjectFactory.Instantiate<PlayerSpectatorController>(position, Quaternion.Identity);
        DebugInputController.Allow(spectator.SceneObject);
        return spectator;
    }

    /// <summary>Creates the zone, which closes in from the start of the match.</summary>
    public void SpawnRedZone(int startTick, RedZoneData data)
    {
        var center = data.InitialCenter == InitialCenterType.Specified ? data.InitialCenterPosition : PhysicsHelper.GetRandomPointInPlane(_random);
        var zone = _sceneObjectFactory.Instantiate<RedZoneController>(Vector3.Zero, Quaternion.Identity);
        zone.SetupServer(center, startTick, data.ShouldChangePosition);
        ServerSpawnController.SpawnObject(zone.SceneObject);
    }

    /// <summary>Takes the area for a guard that was not used for the longest time. During a match, areas where players would see the guard appear come last.</summary>
    private SpawnArea TakeGuardArea()
    {
        var next = GameCore.MatchReferee is { State: MatchState.Running, PlayersCollection: var players } ? Math.Max(0, _guardsSpawnPoint.FindIndex(area => !players.IsInSight(area.Position))) : 0;
        var area = _guardsSpawnPoint[next];
        _guardsSpawnPoint.RemoveAt(next);
        _guardsSpawnPoint.Add(area);
        return new SpawnArea(area.Position, area.Radius);
    }

    /// <param name="isInner">Whether the place should be near the middle, if one is free there.</param>
    private Vector3 ChoosePlayerPlace(string teamId, SceneObject? teammate, bool isInner = false)
    {
        if (Sides is var sides && sides.Exists())
            return sides.GetRandomTeamSpawnPoint(teamId);

        return teammate.Exists()
            ? PhysicsHelper.GetRandomPointInPlane(teammate.Transform.Position, DistanceToTeammate, _random)
            : TakePlayerPlace(isInner);
    }

    private Vector3 TakePlayerPlace(bool isInner)
    {
        var next = _playersSpawnPointIdx++ % _playersSpawnPoint.Count;
        if (isInner && _playersSpawnPoint.FindIndex(next, place => place.LengthSquared() <= _innerRadiusSquared) is > 0 and var inner)
            (_playersSpawnPoint[next], _playersSpawnPoint[inner]) = (_playersSpawnPoint[inner], _playersSpawnPoint[next]);

        return _playersSpawnPoint[next];
    }

    private void SetupPlayerSpawnPoint()
    {
        var points = Core.CurrentRuleset.PlayerSpawnPoints;
        if (points.Exists())
        {
            for (var i = 0; i < points.Transform.ChildCount; i++)
                _playersSpawnPoint.Add(points.Transform.GetChild(i).Position);
        }

        if (_playersSpawnPoint.Count == 0)
            throw new InvalidOperationException("The ruleset has no place where players can begin.");

        _innerRadiusSquared = _playersSpawnPoint.Select(static place => place.LengthSquared()).Order().Take(InnerPlaces).Last();
        _playersSpawnPoint.Shuffle(_random);
    }
}
