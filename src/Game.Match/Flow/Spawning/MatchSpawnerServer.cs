using System.Numerics;
using Game.Match.Animals;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Pools;
using Protos;

namespace Game.Match.Flow;

/// <summary>Makes the networked objects of a match, in the arena that is loaded.</summary>
public sealed partial class MatchSpawnerServer
{
    [Dependency] private partial GameCore Core { get; }

    private const float DistanceToTeammate = 5;

    private readonly SceneObjectFactory _sceneObjectFactory;
    private readonly RandomSource _random = GameCore.GameRandom;
    private readonly List<Vector3> _playersSpawnPoint = [];
    private int _playersSpawnPointIdx;

    public MatchSpawnerServer(SceneObjectFactory sceneObjectFactory)
    {
        _sceneObjectFactory = sceneObjectFactory;
        SetupPlayerSpawnPoint();
        ServerSpawnController.SpawnObject(sceneObjectFactory.Instantiate<MovementSyncController>("MovementSync", Vector3.Zero, Quaternion.Identity).SceneObject);
    }

    /// <summary>Makes the one who leads the match; it comes before the arena.</summary>
    public static MatchReferee GenerateMatchReferee(AbstractSceneObjectFactory sceneObjectFactory)
    {
        var referee = sceneObjectFactory.Instantiate<MatchReferee>(Vector3.Zero, Quaternion.Identity);
        Runtime.Current.Scenes.MoveToScene(referee.SceneObject, Runtime.Current.Scenes.Persistent);
        ServerSpawnController.SpawnObject(referee.SceneObject);
        return referee;
    }

    /// <summary>Makes a player's character, near a teammate if there is one; whoever asked spawns it.</summary>
    public SceneObject SpawnRealPlayer(GetPlayerProfileAnswer answer, SceneObject? teammate)
    {
        var position = teammate.Exists()
            ? PhysicsHelper.GetRandomPointInPlane(teammate.Transform.Position, DistanceToTeammate, _random)
            : _playersSpawnPoint[_playersSpawnPointIdx++ % _playersSpawnPoint.Count];
        return _sceneObjectFactory.CreateLobbyPlayer(new PlayerProfile(answer), position);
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

        _playersSpawnPoint.Shuffle(_random);
    }
}
