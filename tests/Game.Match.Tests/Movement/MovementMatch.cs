/*
 * Sets up a complete match for the movement tests and steers its players. The constructor prepares
 * the server and the prefabs, builds the arena on each side, spawns one character per player and
 * lets the first ticks pass. Tests then call Steer, advance the match through World and compare
 * Characters, which are the server's objects, with what Find returns on another side.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Rulesets;
using Game.Match.Simulation;

namespace Game.Match.Tests.Movement;

/// <summary>A match in which each player has a character in an arena with walls.</summary>
internal sealed class MovementMatch : IDisposable
{
    /// <summary>
    /// The sides that own a player, in the same order as Characters, so one index serves both. On a
    /// host the server is among them.
    /// </summary>
    private readonly List<MatchSide> _owners;

    public MovementMatch(int players, NetworkConditions conditions = default, bool host = false, Action? arena = null, Action<SceneObject>? register = null, Action<RulesetData>? rules = null)
    {
        World = new MatchWorld(players, conditions, host, rules);
        World.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        if (register != null)
        {
            // Each side loads its own prefab, so each has to be changed, and before the characters
            // are spawned from it.
            foreach (var side in World.Sides)
                side.Run(() => register(Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("Character")!));
        }

        World.Register("Character");
        World.Register("MovementSync");
        World.Register("DroppableController");
        World.Spawn<MovementSyncController>("MovementSync");
        // The arena is not spawned over the network; each side builds its own copy, and the copies
        // must match.
        foreach (var side in World.Sides)
            side.Run(arena ?? BuildArena);

        _owners = host ? World.Sides : World.Clients;
        // Four characters stand in a row, 20 apart: the first at (-30, -20), the fifth at (-30,
        // 0). These places are 5 off the obstacles' grid lines in both directions.
        for (var i = 0; i < _owners.Count; i++)
            Characters.Add(World.SpawnPlayer<MovementController>("Character", _owners[i], new Vector3(i % 4 * 20 - 30, 0, i / 4 * 20 - 20)));

        // Gives the spawned characters time to appear on the clients before a test looks for them.
        World.Ticks(20);
    }

    public MatchWorld World { get; }

    /// <summary>The server's characters, in the order of the players.</summary>
    public List<MovementController> Characters { get; } = [];

    /// <summary>Moves a player's stick, or releases it if there is no direction.</summary>
    public void Steer(int player, Vector2? direction)
    {
        var side = _owners[player];
        var input = side.Find(Characters[player]).GetComponent<GameInputController>()!;
        // The input is stamped InputDelay ticks ahead of the owner's own tick, so a character does
        // not start at once.
        input.MoveInputState = direction is { } wanted ? new MoveGameInput(wanted, side.Tick + GameConstants.InputDelay) : null;
    }

    public void Dispose() => World.Dispose();

    /// <summary>Builds four walls around boxes and pillars.</summary>
    private static void BuildArena()
    {
        // This is half the side length: the walls stand at -50 and 50 and are 100 long.
        const float size = 50;
        Box(new Vector3(0, 1, size), new Vector3(2 * size, 4, 1), 0);
        Box(new Vector3(0, 1, -size), new Vector3(2 * size, 4, 1), 0);
        Box(new Vector3(size, 1, 0), new Vector3(1, 4, 2 * size), 0);
        Box(new Vector3(-size, 1, 0), new Vector3(1, 4, 2 * size), 0);
        for (var i = 0; i < 100; i++)
        {
            // A grid of ten by ten places, 10 apart, from -45 to 45. Every third is a pillar, the
            // others are boxes turned by different angles.
            var place = new Vector3(i % 10 * 10 - 45, 1, i / 10 * 10 - 45);
            if (i % 3 == 0)
                Obstacle(place, 0).AddComponent<CapsuleCollider>().Radius = 0.8f;
            else
                Box(place, new Vector3(3, 4, 1), i * 35);
        }
    }

    private static void Box(Vector3 place, Vector3 size, float yaw) => Obstacle(place, yaw).AddComponent<BoxCollider>().Size = size;

    private static SceneObject Obstacle(Vector3 place, float yaw) =>
        new("Obstacle") { Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle"), Transform = { Position = place, Rotation = Rotation.Yaw(yaw) } };
}
