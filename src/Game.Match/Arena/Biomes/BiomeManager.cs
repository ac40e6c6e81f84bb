using System.Numerics;
using Engine.Rendering;
using Game.Platform.Reporting;

namespace Game.Match.Arena;

/// <summary>Looks up the biome and the feature at each place of the loaded arena.</summary>
public sealed partial class BiomeManager : IDisposable
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial RenderSystem Rendering { get; }

    /// <summary>Width of the grass square that replaces a map that failed to load, in world units.</summary>
    private const float FallbackSize = 600;

    private readonly Dictionary<BiomeTuple, SceneObject> _targets = [];
    private readonly List<(BiomeType Type, Vector3 Position)> _biomesCache = [];
    private Texture2D? _heightMap;

    /// <summary>Biome map of the arena; none while no arena is loaded.</summary>
    public QuadTree<BiomeTuple>? QuadBiome
    {
        get;
        set
        {
            field = value;
            Changes++;
        }
    }

    /// <summary>Counts the changes of the map, so that callers can cache biomes.</summary>
    public int Changes { get; private set; }

    /// <summary>Loads the map of an arena: from its file if there is one, otherwise the map that was made when the arena was built.</summary>
    public void LoadBiome(string biomeFilename)
    {
        var arena = ArenaRoot.Current;
        var name = biomeFilename.Length > 0 ? biomeFilename : Runtime.Current.Scenes.Active.Name;
        try
        {
            if (Assets.Load<TextAsset>("Biome" + Path.GetFileNameWithoutExtension(name)) is { } file && file.Exists())
            {
                using var reader = new BinaryReader(new MemoryStream(file.Bytes.ToArray()));
                QuadBiome = new QuadTree<BiomeTuple>(reader, static reader => new BiomeTuple((BiomeType)reader.ReadByte(), reader.ReadByte()));
            }
            else if (arena.Exists())
            {
                QuadBiome = arena.Map;
            }
            else
            {
                throw new FileNotFoundException($"The arena \"{name}\" has no biome map.");
            }
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            QuadBiome = new QuadTree<BiomeTuple>(FallbackSize, FallbackSize, static _ => new BiomeTuple(BiomeType.GrassDefault, 0));
        }
    }

    public BiomeTuple GetBiome(Vector3 position) => GetBiome(new Vector2(position.X, position.Z));

    /// <summary>Returns the biome at a place; none outside of the arena.</summary>
    public BiomeTuple GetBiome(Vector2 position) => QuadBiome?[position] ?? default;

    /// <summary>Returns how far a player can go before water is just ahead.</summary>
    public float GetDryWay(Vector3 from, Vector3 ahead, float range)
    {
        const float step = 0.125f;

        // Players who are running take another step or two before they stop.
        const float shore = 0.75f;
        for (var way = 0f; way < range; way += step)
        {
            if (GetBiome(from + (way + shore) * ahead).Type.IsWater())
                return way;
        }

        return range;
    }

    /// <summary>Samples the biomes around a place at even steps. The list is valid until the next call.</summary>
    public IReadOnlyList<(BiomeType Type, Vector3 Position)> GetBiomes(Vector3 position, float width, float height, float precision)
    {
        _biomesCache.Clear();
        for (var z = position.Z - height; z <= position.Z + height; z += precision)
        {
            for (var x = position.X - width; x <= position.X + width; x += precision)
            {
                var type = GetBiome(new Vector2(x, z)).Type;
                if (type != BiomeType.None)
                    _biomesCache.Add((type, new Vector3(x, 0, z)));
            }
        }

        return _biomesCache;
    }

    /// <summary>False if a feature at the place says that it is dangerous.</summary>
    public bool IsBiomeSafe(Vector3 position)
    {
        var target = GetTargetObj(GetBiome(position));
        return !target.Exists() || target.GetComponent<ISafeBiome>() is not { } feature || feature.IsSafeBiome();
    }

    /// <summary>Registers the object of a feature. A second object for the same feature is ignored.</summary>
    public void InjectObject(SceneObject? sceneObject, BiomeType biomeType, byte id)
    {
        if (id != 0 && sceneObject.Exists())
            _targets.TryAdd(new BiomeTuple(biomeType, id), sceneObject);
    }

    public SceneObject? GetTargetObj(BiomeTuple tuple) => _targets.GetValueOrDefault(tuple);

    /// <summary>
    /// Changes the biome inside a box wherever the predicate, given the new
    /// and the old value, returns true. Changed places belong to no feature.
    /// </summary>
    public void UpdateBiome(BiomeType biome, Vector2 pos, float boxWidth, float boxHeight, Func<BiomeTuple, BiomeTuple, bool> predicate)
    {
        var box = new BoundBox(pos.X - boxWidth / 2, pos.X + boxWidth / 2, pos.Y + boxHeight / 2, pos.Y - boxHeight / 2);
        QuadBiome?.SetValue(new BiomeTuple(biome, 0), box, predicate);
        Changes++;
    }

    /// <summary>
    /// Returns the height map of the map's square, where 255 is 16 world units. Below high graphics quality it is a single black pixel.
    /// </summary>
    public Texture2D GetElevationMap()
    {
        if (!_heightMap.Exists())
        {
            var isShown = ArenaRoot.Current.Exists() && Rendering.Settings.Quality == GraphicsQuality.High;
            _heightMap = isShown ? ArenaRoot.Current!.Elevation : new Texture2D(1, 1, TextureFormat.Single8);
        }

        return _heightMap;
    }

    public void Dispose()
    {
        QuadBiome = null;
        _heightMap = null;
        _biomesCache.Clear();
        _targets.Clear();
    }
}
