using System.Numerics;
using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Stores the positions where bushes were eaten. They no longer hide anyone.</summary>
[Spawned]
public sealed partial class GrassBiteController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Limit on changes of the biome map in a tick, so that many bites at once do not delay it.</summary>
    private const int UpdatesPerTick = 3;

    private const float Radius = 5.7f;

    /// <summary>Boxes that together approximate a disc. The first one is applied at once, the others in later ticks.</summary>
    private static readonly Vector2[] Boxes = [new(8.8f), new(5.6f, 11.4f), new(11.4f, 5.6f), new(6.5f, 10.7f), new(10.7f, 6.5f), new(7.7f, 9.7f), new(9.7f, 7.7f)];

    [Sync] private readonly SyncList<BitePosition> _bitePositions = new();

    private readonly Queue<(Vector2 Place, Vector2 Size)> _scheduledBites = [];

    /// <summary>On the server, removes the bush around a position.</summary>
    public void AddBite(Vector2 position)
    {
        if (ServerOnly())
            _bitePositions.Add(new BitePosition(position.X, position.Y));
    }

    public void FixedUpdateLoop()
    {
        for (var i = 0; i < UpdatesPerTick && _scheduledBites.TryDequeue(out var bite); i++)
            Update(bite.Place, bite.Size);
    }

    protected override void StartCallback()
    {
        foreach (var bite in _bitePositions)
            Apply(bite);

        _bitePositions.Changed += (operation, _, bite) =>
        {
            if (operation == SyncListOperation.Add)
                Apply(bite);
        };
    }

    private static void Update(Vector2 place, Vector2 size) =>
        Core.BiomeManager.UpdateBiome(BiomeType.GrassDefault, place, size.X, size.Y, static (_, old) => old.Type.IsBush() || old.Type.IsGrass());

    private void Apply(BitePosition bite)
    {
        var place = new Vector2(bite.X, bite.Y);
        Update(place, Boxes[0]);
        foreach (var box in Boxes.AsSpan(1))
            _scheduledBites.Enqueue((place, box));

        if (!GameCore.IsClient)
            return;

        foreach (var plants in Runtime.Current.Scenes.FindAll<Foliage>())
            plants.Bite(place, Radius);
    }
}
