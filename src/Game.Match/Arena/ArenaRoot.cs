using System.Numerics;
using Engine.Navigation;
using Engine.Network;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>Puts an arena together once all of its sections are there: the floor, what grows on it, and the maps that the match reads.</summary>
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

    /// <summary>How wide the square is that <see cref="Map"/> and <see cref="Picture"/> cover, around the middle of the world.</summary>
    public const float MapSize = BiomeMapper.MapSize;

    /// <summary>How far the ground goes on beyond what can be walked on, as far as a camera can look.</summary>
    private const float ViewDistance = 26;

    private const float WallThickness = 4;

    /// <summary>About how wide the cells of the ground's mask are.</summary>
    private const float GroundDetail = 0.42f;

    /// <summary>Where the scene ids of features begin; those that content gives are lower.</summary>
    private const uint FirstSceneId = 10_000;

    /// <summary>The navigation mesh's type of ground that has to be swum over.</summary>
    private const int WaterArea = 1;

    /// <summary>The half size of what can be walked on.</summary>
    [Field] private Vector2 _reach = new(40);

    /// <summary>How round the corners are.</summary>
    [Field] private float _rounding = 10;

    /// <summary>How far, in units, natural edges of the ground wander from where they are drawn.</summary>
    [Field] private float _roughness;

    /// <summary>What lies where nothing else does.</summary>
    [Field] private GroundSurface _meadow = null!;

    /// <summary>What lies around the arena.</summary>
    [Field] private Surroundings[] _surroundings = [];

    /// <summary>Where the winners pose; a place is looked for if there is none.</summary>
    [Field] private Transform? _stage;

    /// <summary>The sections that the arena is made of; none if its own scene holds everything.</summary>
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

    /// <summary>The floor as it is drawn; there only while the arena is put together, and for those who look at it.</summary>
    public GroundPlan Ground { get; private set; } = null!;

    /// <summary>What the floor is, for the match and for steps and splashes.</summary>
    public QuadTree<BiomeTuple> Map { get; private set; } = null!;

    /// <summary>How high the arena rises at each place of its map; drawn when first asked for.</summary>
    public Texture2D Elevation => _elevation.Exists() ? _elevation : _elevation = ElevationMap.Draw(FindAll<MeshRenderer>());

    /// <summary>Opaque where the map has no water, on the same square; drawn when first asked for.</summary>
    public Texture2D DryLand => _dryLand.Exists() ? _dryLand : _dryLand = LandMap.Draw(Map, Min, Max);

    /// <summary>The arena from above, for maps, on the same square as <see cref="Map"/>; taken when first asked for.</summary>
    public RenderTexture Picture => _picture.Exists() ? _picture : _picture = ArenaPicture.Take(GetSurroundings().Paint.Color);

    /// <summary>The arena of the loaded scenes; none between matches.</summary>
    public static ArenaRoot? Current => Shared.Arena;

    private static int ObstacleMask => 1 << LayerOf("Obstacle") | 1 << LayerOf("ObstacleBombPass") | 1 << LayerOf("ObstacleProjectilePass");

    /// <summary>The floor of the loaded arena at a place; nothing between matches.</summary>
    public static BiomeType FloorAt(Vector2 place) => Current.Exists() ? Current.Map[place].Type : BiomeType.None;

    /// <summary>How far outside of the walls a place lies; negative inside.</summary>
    public float DistanceOutside(Vector2 place)
    {
        var away = Vector2.Abs(place - Transform.Position.ToVector2()) - _reach + new Vector2(_rounding);
        return Vector2.Max(away, Vector2.Zero).Length() + MathF.Min(MathF.Max(away.X, away.Y), 0) - _rounding;
    }

    /// <summary>True where something solid stands, or so near that it leaves less room than wanted.</summary>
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
            // Those sections that came too late for it.
            Environments.UnloadCurrentEnvironment();
            return;
        }

        _obstacleMask = ObstacleMask;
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

        // Takes longest, and needs nothing more from here.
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

        // In the environment's order, for that decides who has to make room for whom.
        foreach (var section in loading)
            _scenes.Add(await section);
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

    /// <summary>Numbers every lake and every bush, and draws the map.</summary>
    private Task<BiomeMapper> FindFeatures(GroundShape[] shapes)
    {
        var (ground, min, max) = (Ground, Min, Max);

        // A river that fords divide is several lakes.
        (GroundSurface, Vector2)[] places = [.. shapes.Where(static shape => !shape.Removes).SelectMany(static shape => shape.Points.Select(point => (shape.Surface, point.AsVector2())))];
        return Task.Run(() => new BiomeMapper(ground, min, max, places));
    }

    /// <summary>Puts what makes lakes and bushes work there.</summary>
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

        // Who hides in one bush does not hide in the next.
        if (feature.GetComponent<VisibilityInjectorController>() is { } hiding && hiding.Exists())
            hiding.Configuration = hiding.Configuration.Copy();

        // Servers and clients find the same numbers, and know the objects by them.
        if (feature.GetComponent<NetworkBehaviour>().Exists())
            feature.GetOrAddComponent<NetworkIdentity>().SceneId = FirstSceneId + ((uint)surface.Biome << 8) + number;

        feature.GetOrAddComponent<BiomeIdentifier>().Identify(surface.Biome, number);
    }

    /// <summary>Where nobody looks, things only need to be in the way.</summary>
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

        // Whoever plays here opens a map at once, and takes long enough for other things then.
        await GameTask.Breathe();
        if (!this.Exists() || _picture.Exists())
            return;

        var picture = await ArenaPicture.TakeInParts(GetSurroundings().Paint.Color);
        if (!_picture.Exists())
            _picture = picture;
    }

    /// <summary>It does not snow into houses.</summary>
    private static bool IsIndoors(Component something) => something.GetComponentInParent<BuildingController>().Exists() && !something.GetComponentInParent<Canopy>().Exists();

    private T[] FindAll<T>() where T : class => [.. _scenes.SelectMany(static scene => scene.Roots).SelectMany(static root => root.GetComponentsInChildren<T>())];

    /// <summary>Four sides, and corners of several slanted pieces.</summary>
    private void AddWalls()
    {
        var half = _reach + new Vector2(WallThickness / 2);
        AddWall(new Vector2(half.X, 0), 0, _reach.Y);
        AddWall(new Vector2(-half.X, 0), 0, _reach.Y);
        AddWall(new Vector2(0, half.Y), 90, _reach.X);
        AddWall(new Vector2(0, -half.Y), 90, _reach.X);

        // A piece touches the round corner in its middle; more pieces leave less of the corner open.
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
