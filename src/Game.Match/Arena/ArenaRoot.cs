using System.Numerics;
using Engine.Navigation;
using Engine.Network;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>Builds an arena once all of its sections are loaded: the floor, the plants, and the maps that the match reads.</summary>
public sealed partial class ArenaRoot : Behaviour, ILand
{
    [Dependency] private static partial LayerNames LayerNames { get; }
    [Dependency] private static partial Slot Shared { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial NetworkServer Server { get; }
    [Dependency] private partial NavigationSystem Navigation { get; }
    [Dependency] private partial EnvironmentLoadingManager Environments { get; }
    [Dependency] private partial MaterialMapperManager MaterialKits { get; }
    [Dependency] private partial RenderSystem Rendering { get; }

    /// <summary>Width of the square around the world's origin that <see cref="Map"/> and <see cref="Picture"/> cover, in world units.</summary>
    public const float MapSize = BiomeMapper.MapSize;

    /// <summary>How far the ground extends beyond the walls, in world units: as far as a camera can see.</summary>
    private const float ViewDistance = 26;

    private const float WallThickness = 4;

    /// <summary>Approximate cell size of the ground mask, in world units.</summary>
    private const float GroundDetail = 0.42f;

    /// <summary>First scene id of generated features. Ids given by content are lower.</summary>
    private const uint FirstSceneId = 10_000;

    /// <summary>Area type of water in the navigation mesh.</summary>
    private const int WaterArea = 1;

    /// <summary>Half the size of the walkable area, in world units.</summary>
    [Field] private Vector2 _reach = new(40);

    /// <summary>Radius of the corners, in world units.</summary>
    [Field] private float _rounding = 10;

    /// <summary>How far the natural edges of the ground may deviate from the drawn shapes, in world units.</summary>
    [Field] private float _roughness;

    /// <summary>Ground where no shape covers it.</summary>
    [Field] private GroundSurface _meadow = null!;

    /// <summary>Ground around the arena.</summary>
    [Field] private Surroundings[] _surroundings = [];

    /// <summary>Where the winners pose. Without it, a suitable place is searched.</summary>
    [Field] private Transform? _stage;

    /// <summary>Sections of the arena; none if the arena's own scene contains everything.</summary>
    [Field] private EnvironmentSpec? _environment;

    [Field] private VariationSpec? _variation;

    private readonly List<Scene> _scenes = [];
    private Texture2D? _elevation;
    private Texture2D? _dryLand;
    private RenderTexture? _picture;
    private int _obstacleMask;

    public Vector2 Min => Transform.Position.ToVector2() - _reach;
    public Vector2 Max => Transform.Position.ToVector2() + _reach;

    public Vector3? Stage => _stage.Exists() ? _stage.Position : null;

    /// <summary>The floor as it is drawn. Kept only while the arena is built, and on clients.</summary>
    public GroundPlan Ground { get; private set; } = null!;

    /// <summary>Biomes of the floor, used by match rules and for the sounds of steps.</summary>
    public QuadTree<BiomeTuple> Map { get; private set; } = null!;

    /// <summary>Height map of the arena, on the same square as <see cref="Map"/>. Drawn on first use.</summary>
    public Texture2D Elevation => _elevation.Exists() ? _elevation : _elevation = ElevationMap.Draw(FindAll<MeshRenderer>());

    /// <summary>Map of the land, opaque where there is no water, on the same square as <see cref="Map"/>. Drawn on first use.</summary>
    public Texture2D DryLand => _dryLand.Exists() ? _dryLand : _dryLand = LandMap.Draw(Map, Min, Max);

    /// <summary>Picture of the arena from above for maps, on the same square as <see cref="Map"/>. Rendered on first use.</summary>
    public RenderTexture Picture => _picture.Exists() ? _picture : _picture = ArenaPicture.Take(GetSurroundings().Paint.Color);

    /// <summary>The loaded arena; none between matches.</summary>
    public static ArenaRoot? Current => Shared.Arena;

    private static int ObstacleMask => 1 << LayerOf("Obstacle") | 1 << LayerOf("ObstacleBombPass") | 1 << LayerOf("ObstacleProjectilePass");

    /// <summary>Biome of the loaded arena at a place; none between matches.</summary>
    public static BiomeType FloorAt(Vector2 place) => Current.Exists() ? Current.Map[place].Type : BiomeType.None;

    /// <summary>Distance of a place from the walls, in world units; negative inside.</summary>
    public float DistanceOutside(Vector2 place)
    {
        var away = Vector2.Abs(place - Transform.Position.ToVector2()) - _reach + new Vector2(_rounding);
        return Vector2.Max(away, Vector2.Zero).Length() + MathF.Min(MathF.Max(away.X, away.Y), 0) - _rounding;
    }

    /// <summary>True if something solid stands within this distance.</summary>
    public bool IsBuiltOn(Vector2 place, float room = 0.3f) => Physics.CheckSphere(place.ToVector3(0.3f), room, _obstacleMask);

    protected override void Awake() => Runtime.Current.Scenes.Loaded += OnSceneLoaded;

    protected override void OnDestroy()
    {
        Runtime.Current.Scenes.Loaded -= OnSceneLoaded;
        if (_environment.Exists())
            Environments.UnloadCurrentEnvironment();

        if (ReferenceEquals(Shared.Arena, this))
        {
            Shared.Arena = null;
            Navigation.Clear();
        }

        base.OnDestroy();
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (scene != SceneObject.Scene)
            return;

        Runtime.Current.Scenes.Loaded -= OnSceneLoaded;
        _scenes.Add(scene);
        scene.HoldLoading(Build());
    }

    private async Task Build()
    {
        if (_environment.Exists())
            await LoadSections(_environment);
        if (!this.Exists())
        {
            // The arena was unloaded meanwhile, so its late sections have to go as well.
            Environments.UnloadCurrentEnvironment();
            return;
        }

        _obstacleMask = ObstacleMask;
        PlaceObstacles();
        var shapes = FindAll<GroundShape>();
        var size = Max - Min + new Vector2(ViewDistance * 2);
        LayGround(shapes, size);
        await Task.Run(Ground.Finish);
        if (!this.Exists())
            return;

        var features = FindFeatures(shapes);
        foreach (var scatter in FindAll<Scatter>())
        {
            scatter.Grow(this);
            await GameTask.Breathe();
            if (!this.Exists())
                return;
        }

        var mapper = await features;
        if (!this.Exists())
            return;

        AddFeatures(mapper);
        AddWalls();

        // Building the navigation mesh takes longest and needs no other results, so it runs in parallel.
        var navigation = FindWays(shapes);
        if (Runtime.Current.Options.Headless)
            RemoveLooks();
        else
            await Show(size);

        var mesh = await navigation;
        if (!this.Exists())
            return;

        Navigation.Mesh = mesh;
        if (GameCore.Instance.Exists() && GameCore.IsServer)
            Server.SpawnSceneObjects();
    }

    private async Task LoadSections(EnvironmentSpec environment)
    {
        Environments.CurrentVariation = _variation;
        Environments.CurrentQualityLevel = Runtime.Current.Options.Headless ? QualityLevel.Low : (QualityLevel)Rendering.Settings.Quality;

        var loading = Environments.LoadEnvironment(environment);
        EnvironmentLoadingHelpers.AddActiveKits(SceneObject.Scene.Name, _variation);

        // Sections are added in the environment's order, because it decides which objects make room for others.
        foreach (var section in loading)
            _scenes.Add(await section);
    }

    /// <summary>Adds the ruleset's own obstacles first, because plants, paths and pictures depend on them.</summary>
    private void PlaceObstacles()
    {
        if (DeathMatchBehaviour.RulesetDataTdm is var ruleset && ruleset.Exists() && ruleset.MapObstacles.Exists())
            ruleset.MapObstacles.Instantiate(SceneObject);
    }

    private void LayGround(GroundShape[] shapes, Vector2 size)
    {
        var resolution = (int)(MathF.Max(size.X, size.Y) / GroundDetail / 4) * 4;
        Ground = new GroundPlan(Min - new Vector2(ViewDistance), size, resolution, InVariation(_meadow), _roughness);
        foreach (var ring in _surroundings)
            Ground.AddOutside(InVariation(ring.Surface), Min + new Vector2(ring.Inset), Max - new Vector2(ring.Inset), MathF.Max(1, _rounding - ring.Inset));

        foreach (var shape in shapes)
            Ground.Add(shape);
    }

    private GroundSurface GetSurroundings() => InVariation(_surroundings.Length > 0 ? _surroundings[^1].Surface : _meadow).Shown;

    private (GroundSurface Laid, GroundSurface Shown) InVariation(GroundSurface surface) =>
        (surface, MaterialKits.GetSurfaceOverride(SceneObject.Scene.Name, surface));

    /// <summary>Numbers all lakes and bushes, and draws the biome map.</summary>
    private Task<BiomeMapper> FindFeatures(GroundShape[] shapes)
    {
        var (ground, min, max) = (Ground, Min, Max);

        // Fords can split a river into several lakes, so every point of a shape may belong to a different one.
        (GroundSurface, Vector2)[] places = [.. shapes.Where(static shape => !shape.Removes).SelectMany(static shape => shape.Points.Select(point => (shape.Surface, point.AsVector2())))];
        return Task.Run(() => new BiomeMapper(ground, min, max, places));
    }

    /// <summary>Adds the objects with the logic of lakes and bushes.</summary>
    private void AddFeatures(BiomeMapper mapper)
    {
        foreach (var (surface, place, number) in mapper.Features)
            AddFeature(surface, place, number);

        Map = mapper.Map;
        Shared.Arena = this;
        if (GameCore.Instance is { BiomeManager: { } biomes })
            biomes.LoadBiome(SceneObject.Scene.Name);
    }

    private void AddFeature(GroundSurface surface, Vector2 place, byte number)
    {
        if (!surface.Feature.Exists())
            return;

        var feature = surface.Feature.Instantiate(SceneObject);
        feature.Transform.Position = place.ToVector3();

        // Each bush gets its own configuration, so that players in one bush are not hidden together with those in another.
        if (feature.GetComponent<VisibilityInjectorController>() is { } hiding && hiding.Exists())
            hiding.Configuration = hiding.Configuration.Copy();

        // Servers and clients compute the same numbers, so the scene ids match.
        if (feature.GetComponent<NetworkBehaviour>().Exists())
            feature.GetOrAddComponent<NetworkIdentity>().SceneId = FirstSceneId + ((uint)surface.Biome << 8) + number;

        feature.GetOrAddComponent<BiomeIdentifier>().Identify(surface.Biome, number);
    }

    /// <summary>Removes everything that is only for display, such as on servers. Colliders stay.</summary>
    private void RemoveLooks()
    {
        Ground = null!;
        foreach (var ornament in FindAll<IOrnament>())
            ((Component)ornament).DestroyNow();

        foreach (var renderer in FindAll<MeshRenderer>())
        {
            var shown = renderer.SceneObject;
            if (shown.Transform.ChildCount == 0 && shown.Components.Count == 2)
                shown.DestroyNow();
            else
                renderer.DestroyNow();
        }
    }

    private async Task Show(Vector2 size)
    {
        await ArenaFloor.Create(SceneObject, Ground, size);
        if (!this.Exists())
            return;

        foreach (var renderer in FindAll<MeshRenderer>())
        {
            if (MaterialKits.HasKits(renderer.SceneObject.Scene.Name) && !IsIndoors(renderer))
                renderer.GetOrAddComponent<MaterialMapperComponent>();
        }

        foreach (var foliage in FindAll<Foliage>())
        {
            await GameTask.Breathe();
            if (foliage.Exists())
                foliage.Grow(this);
        }

        ShadowAo.Create(SceneObject, Transform.Position.ToVector2(), MathF.Max(size.X, size.Y), FindAll<MeshRenderer>());

        // The map is opened soon after the start. Rendering its picture now avoids a pause then.
        await GameTask.Breathe();
        if (!this.Exists() || _picture.Exists())
            return;

        var picture = await ArenaPicture.TakeInParts(GetSurroundings().Paint.Color);
        if (!_picture.Exists())
            _picture = picture;
    }

    /// <summary>Variations such as snow do not apply to things inside houses.</summary>
    private static bool IsIndoors(Component something) => something.GetComponentInParent<BuildingController>().Exists() && !something.GetComponentInParent<Canopy>().Exists();

    private T[] FindAll<T>() where T : class => [.. _scenes.SelectMany(static scene => scene.Roots).SelectMany(static root => root.GetComponentsInChildren<T>())];

    /// <summary>Adds a wall on each of the four sides, and several slanted pieces at each round corner.</summary>
    private void AddWalls()
    {
        var half = _reach + new Vector2(WallThickness / 2);
        AddWall(new Vector2(half.X, 0), 0, _reach.Y);
        AddWall(new Vector2(-half.X, 0), 0, _reach.Y);
        AddWall(new Vector2(0, half.Y), 90, _reach.X);
        AddWall(new Vector2(0, -half.Y), 90, _reach.X);

        // Each piece touches the round corner in its middle. More pieces follow the curve more closely.
        var pieces = Math.Max(1, (int)(_rounding / 12));
        for (var corner = 0; corner < 4; corner++)
        {
            var side = new Vector2(corner % 2 == 0 ? 1 : -1, corner < 2 ? 1 : -1);
            for (var piece = 0; piece < pieces; piece++)
            {
                var degrees = (piece + 0.5f) * 90 / pieces;
                var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
                var place = _reach - new Vector2(_rounding) + new Vector2(cos, sin) * (_rounding + WallThickness / 2);
                AddWall(place * side, side.X * side.Y > 0 ? -degrees : degrees, pieces == 1 ? _rounding : _rounding * 0.9f / pieces + 1);
            }
        }
    }

    private void AddWall(Vector2 place, float yaw, float halfLength)
    {
        var wall = new SceneObject("Wall", SceneObject) { Layer = LayerOf("Obstacle") };
        wall.Transform.SetLocalPose(new Vector3(place.X, 0, place.Y), Rotation.Yaw(yaw));
        wall.AddComponent<BoxCollider>().Size = new Vector3(WallThickness, 20, halfLength * 2);
    }

    private Task<NavigationMesh> FindWays(GroundShape[] shapes)
    {
        var builder = new NavigationMeshBuilder();
        builder.AddGround(Min, Max);
        foreach (var water in shapes.Where(static shape => shape.Surface.Biome.IsWater() && !shape.Removes))
        {
            foreach (var outline in water.Outlines)
                builder.AddZone(outline, WaterArea);
        }

        builder.AddColliders(Physics, _obstacleMask);
        return Task.Run(builder.Build);
    }

    private static int LayerOf(string name) => LayerNames.TryFind(name, out var layer) ? layer : 0;

    private sealed class Slot
    {
        public ArenaRoot? Arena { get; set; }
    }
}
