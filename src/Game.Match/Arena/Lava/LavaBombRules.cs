using System.Numerics;
using Game.Match.Flow;
using Game.Match.Rulesets;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Lets the volcanoes of an arena erupt during the match.</summary>
public sealed partial class LavaBombRules : Rules
{
    [Dependency] private static partial GameCore Core { get; }

    private const string Team = "VOLCANO";

    [Field] private LavaBombData _lavaBombData = null!;
    [Field] private List<Vector3> _spawnerPositions = [];

    private readonly List<LavaBombSpawnerController> _spawners = [];

    public override void Initialize()
    {
        Cleanup();
        if (!GameCore.IsServer)
            return;

        foreach (var position in _spawnerPositions)
        {
            var volcano = Core.SceneObjectFactory.Instantiate<LavaBombSpawnerController>(position, Quaternion.Identity);
            volcano.Setup(_lavaBombData);
            ServerSpawnController.SpawnObject(volcano.SceneObject);

            // Everyone without a team counts as one team, including guards, and team-mates are not hurt. The volcano therefore needs its own team.
            GameCore.TeamManager!.AddPlayer(Team, volcano.NetId, weak: true);
            _spawners.Add(volcano);
        }
    }

    public override void Cleanup()
    {
        foreach (var volcano in _spawners)
        {
            if (volcano.Exists())
                ServerSpawnController.UnSpawn(volcano.SceneObject);
        }

        _spawners.Clear();
    }
}
