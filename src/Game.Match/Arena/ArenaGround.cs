using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>Puts an arena together once all of its sections are there: the floor, what grows on it, and the maps that the match reads.</summary>
public sealed partial class ArenaGround : Behaviour
{
    [Dependency] private static partial LayerNames LayerNames { get; }
    [Dependency] private static partial Slot Shared { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial NavigationSystem NavigationSystem { get; }

    /// <summary>How far the ground goes on beyond what can be walked on, as far as a camera can look.</summary>
    private const float Surroundings = 26;

    private const float WallThickness = 4;

    /// <summary>The navigation mesh's type of ground that has to be swum over.</summary>
    private const int WaterArea = 1;

    /// <summary>The half size of what can be walked on.</summary>
    [Field] private Vector2 _reach = new(40);

    /// <summary>How round the corners are.</summary>
    [Field] private float _rounding = 10;

    private int _obstacleMask;

    public Vector2 Min => Transform.Position.ToVector2() - _reach;
    public Vector2 Max => Transform.Position.ToVector2() + _reach;

    public GroundMask Ground { get; private set; } = null!;

    /// <summary>What the floor is, for the match and for steps and splashes.</summary>
    public ArenaMap Map { get; private set; } = null!;

    /// <summary>The arena of the loaded scenes; none between matches.</summary>
    public static ArenaGround? Current => Shared.Arena;

    private static int ObstacleMask => 1 << LayerOf("Obstacle") | 1 << LayerOf("ObstacleBombPass") | 1 << LayerOf("ObstacleProjectilePass");

    /// <summary>The floor of the loaded arena at a place; nothing between matches.</summary>
    public static BiomeType FloorAt(Vector2 place) => Current.Exists() ? Current.Map[place].Type : BiomeType.None;

    /// <summary>How far outside of the walls a place lies; negative inside.</summary>
    public float DistanceOutside(Vector2 place)
    {
        var away = Vector2.Abs(place - Transform.Position.ToVector2()) - _reach + new Vector2(_rounding);
        return Vector2.Max(away, Vector2.Zero).Length() + MathF.Min(MathF.Max(away.X, away.Y), 0) - _rounding;
    }

    /// <summary>True where something solid stands.</summary>
    public bool IsBuiltOn(Vector2 place) => Physics.CheckSphere(place.ToVector3(0.3f), 0.3f, _obstacleMask);

    protected override void Awake() => Runtime.Current.Scenes.Loaded += Build;

    protected override void OnDestroy()
    {
        Runtime.Current.Scenes.Loaded -= Build;
        if (ReferenceEquals(Shared.Arena, this))
            Shared.Arena = null;

        base.OnDestroy();
    }

    private void Build(Scene scene)
    {
        if (scene != SceneObject.Scene)
            return;

        Runtime.Current.Scenes.Loaded -= Build;
        Shared.Arena = this;
        var shapes = scene.Roots.SelectMany(static root => root.GetComponentsInChildren<GroundShape>()).ToArray();
        var size = Max - Min + new Vector2(Surroundings * 2);
        Ground = new GroundMask(Min - new Vector2(Surroundings), size, 320);
        Ground.AddOutside(GroundLayer.Forest, Min, Max, _rounding);
        foreach (var shape in shapes)
            Ground.Add(shape.Kind, shape.Points);

        _obstacleMask = ObstacleMask;
        Map = new ArenaMap(Ground, Min, Max - Min);
        foreach (var shape in shapes)
        {
            if (shape.GetComponent<BiomeIdentifier>() is { Id: > 0 } feature)
                Map.Number(shape.Points[0].AsVector2(), feature.Id);
        }

        if (GameCore.Instance is { BiomeManager: { } biomes })
        {
            biomes.Map = Map;
            AddHidingPlaces(shapes, biomes);
        }

        AddWalls();
        AddNavigation(shapes);
        if (!Runtime.Current.Options.Headless)
            Show(scene, size);
    }

    private void Show(Scene scene, Vector2 size)
    {
        ArenaFloor.Create(SceneObject, Ground, size);
        foreach (var foliage in scene.Roots.SelectMany(static root => root.GetComponentsInChildren<Foliage>()))
            foliage.Grow(this);
    }

    /// <summary>Four sides and four slanted corners.</summary>
    private void AddWalls()
    {
        var half = _reach + new Vector2(WallThickness / 2);
        AddWall(new Vector2(half.X, 0), 0, _reach.Y);
        AddWall(new Vector2(-half.X, 0), 0, _reach.Y);
        AddWall(new Vector2(0, half.Y), 90, _reach.X);
        AddWall(new Vector2(0, -half.Y), 90, _reach.X);

        // The slanted wall touches the round corner in its middle.
        var corner = _reach - new Vector2(_rounding * (1 - MathF.Sqrt(0.5f))) + new Vector2(WallThickness / 2 * MathF.Sqrt(0.5f));
        for (var i = 0; i < 4; i++)
        {
            var side = new Vector2(i % 2 == 0 ? 1 : -1, i < 2 ? 1 : -1);
            AddWall(corner * side, side.X * side.Y > 0 ? -45 : 45, _rounding);
        }
    }

    private void AddWall(Vector2 place, float yaw, float halfLength)
    {
        var wall = new SceneObject("Wall", SceneObject) { Layer = LayerOf("Obstacle") };
        wall.Transform.SetLocalPose(new Vector3(place.X, 0, place.Y), Rotation.Yaw(yaw));
        wall.AddComponent<BoxCollider>().Size = new Vector3(WallThickness, 20, halfLength * 2);
    }

    private void AddNavigation(GroundShape[] shapes)
    {
        var builder = new NavigationMeshBuilder();
        builder.AddGround(Min, Max);
        foreach (var water in shapes.Where(static shape => shape.Kind == GroundLayer.Water))
        {
            foreach (var outline in water.Outlines)
                builder.AddZone(outline, WaterArea);
        }

        builder.AddColliders(Physics, _obstacleMask);
        NavigationSystem.Mesh = builder.Build();
    }

    private static int LayerOf(string name) => LayerNames.TryFind(name, out var layer) ? layer : 0;

    private sealed class Slot
    {
        public ArenaGround? Arena { get; set; }
    }
}
