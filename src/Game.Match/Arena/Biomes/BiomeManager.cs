using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Answers what the ground of the loaded arena is and which feature it belongs to.</summary>
public sealed class BiomeManager : IDisposable
{
    private readonly Dictionary<BiomeTuple, SceneObject> _targets = [];

    /// <summary>The arena's map; none while no arena is loaded.</summary>
    public IBiomeMap? Map { get; set; }

    public BiomeTuple GetBiome(Vector2 position) => Map?[position] ?? default;

    public BiomeTuple GetBiome(Vector3 position) => GetBiome(new Vector2(position.X, position.Z));

    /// <summary>False only on a feature that says so.</summary>
    public bool IsBiomeSafe(Vector3 position)
    {
        var target = GetTargetObj(GetBiome(position));
        return !target.Exists() || target.GetComponent<ISafeBiome>() is not { } feature || feature.IsSafeBiome();
    }

    /// <summary>Registers the object of a numbered feature; the first one stays.</summary>
    public void InjectObject(SceneObject? sceneObject, BiomeType biomeType, byte id)
    {
        if (id != 0 && sceneObject.Exists())
            _targets.TryAdd(new BiomeTuple(biomeType, id), sceneObject);
    }

    public SceneObject? GetTargetObj(BiomeTuple tuple) => _targets.GetValueOrDefault(tuple);

    public void Dispose()
    {
        Map = null;
        _targets.Clear();
    }
}
