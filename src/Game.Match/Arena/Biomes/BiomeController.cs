using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Tracks the biome under its object, and notifies the object's components and the arena's features of changes.</summary>
[Reusable]
public sealed partial class BiomeController : GameBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    private const int TicksUpdate = 3;

    private readonly List<BiomeType> _biomesAllowList = [];
    private IBiomeObserver[] _biomeObservers = [];
    private bool _enableBiomeAllowList;
    private (Vector3 Place, int Changes)? _seen;

    public BiomeType CurrentBiome => CurrentBiomeTuple.Type;

    public BiomeType PreviousBiome { get; private set; }

    public BiomeTuple CurrentBiomeTuple { get; private set; }

    private static BiomeManager Biomes => Core.BiomeManager;

    public void FixedUpdateLoop()
    {
        // An object that does not move keeps its biome, unless the arena's map changes.
        if (_seen != (Transform.Position, Biomes.Changes))
            ForceUpdate();

        // A swimmer looks for the shore in every tick. Otherwise a client could notice it before the server does, which would refuse the first shot.
        GameCore.Rest(this, CurrentBiome.IsWater() ? 1 : TicksUpdate);
    }

    /// <summary>Updates the biome now.</summary>
    public void ForceUpdate()
    {
        var before = CurrentBiomeTuple;
        var place = Transform.Position;
        var found = Biomes.GetBiome(place);
        _seen = (place, Biomes.Changes);
        PreviousBiome = before.Type;
        CurrentBiomeTuple = !_enableBiomeAllowList || _biomesAllowList.Contains(found.Type) ? found : default;
        if (before == CurrentBiomeTuple)
            return;

        Leave(before);
        foreach (var trigger in TriggersOf(CurrentBiomeTuple))
            trigger.OnBiomeEnter(SceneObject);

        if (PreviousBiome == CurrentBiome)
            return;

        foreach (var observer in _biomeObservers)
            observer.OnBiomeChange(PreviousBiome, CurrentBiome);
    }

    /// <summary>Collects the object's observers again. Call it after adding one.</summary>
    public void RefreshBiomeObservers() => _biomeObservers = GetComponents<IBiomeObserver>();

    /// <summary>Treats all other biomes as none.</summary>
    public void EnableBiomeAllowList(params ReadOnlySpan<BiomeType> biomes)
    {
        _enableBiomeAllowList = true;
        _seen = null;
        _biomesAllowList.Clear();
        _biomesAllowList.AddRange(biomes);
    }

    public void DisableBiomeAllowList()
    {
        _enableBiomeAllowList = false;
        _seen = null;
        _biomesAllowList.Clear();
    }

    /// <summary>Makes the object leave its current feature until the next update.</summary>
    public void ForceCallExitCurrentBiome()
    {
        Leave(CurrentBiomeTuple);
        CurrentBiomeTuple = default;
        _seen = null;
    }

    protected override void StartCallback() => RefreshBiomeObservers();

    private void Leave(BiomeTuple biome)
    {
        foreach (var trigger in TriggersOf(biome))
            trigger.OnBiomeExit(SceneObject);
    }

    private static IBiomeTrigger[] TriggersOf(BiomeTuple biome)
    {
        var feature = biome.Id == 0 ? null : Biomes.GetTargetObj(biome);
        return feature.Exists() ? feature.GetComponents<IBiomeTrigger>() : [];
    }
}
