/*
 * Finds the colliders on four physics layers and builds a coloured mesh object over each one whose
 * shape it knows. Enabling the component runs a full redraw: query the layers, destroy the old
 * shapes, then create new ones, with the floor grid last if it is switched on. Shapes, grid lines
 * and spawn marks all go through the same final step, which records them in one list; a redraw or
 * disabling destroys what that list holds. Hidden roofs are not in it.
 */
using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Engine.Sculpting;

namespace Game.Match.Arena;

/// <summary>Shows the obstacles of an arena, coloured by kind. For level designers.</summary>
public sealed partial class ArenaGizmosAux : Behaviour
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field] private Color _defaultColor = new(0.8f, 0, 0.8f);
    [Field] private Color _obstacleColor = new(0.3773585f, 0, 0);
    [Field] private Color _bombPassColor = new(0.6784314f, 0, 0);
    [Field] private Color _projectilePassColor = new(1, 0.9333333f, 0);
    [Field] private Color _playerSpawnColor = new(0, 0, 1);

    /// <summary>Whether to hide the roofs, to show the insides of houses.</summary>
    [Field] private bool _removeCeil;

    [Field] private bool _showGrid;
    [Field] private int _widthInTiles = 400;
    [Field] private int _heightInTiles = 400;
    [Field] private float _tileSize = 2;

    private readonly List<SceneObject> _shown = [];

    /// <summary>
    /// Empty until the first redraw, and kept after disabling, because clearing removes only the
    /// shapes.
    /// </summary>
    public IReadOnlyList<Collider> DefaultList { get; private set; } = [];
    public IReadOnlyList<Collider> BombPassList { get; private set; } = [];
    public IReadOnlyList<Collider> ProjectilePassList { get; private set; } = [];
    public IReadOnlyList<Collider> ObstacleList { get; private set; } = [];

    /// <summary>Reads the arena's colliders again.</summary>
    public void RedrawGizmos()
    {
        (DefaultList, BombPassList) = (Find("Default"), Find("ObstacleBombPass"));
        (ProjectilePassList, ObstacleList) = (Find("ObstacleProjectilePass"), Find("Obstacle"));
        // Must come before the new shapes, or each redraw would stack another set on the old one.
        // It also removes spawn marks, so those have to be drawn again afterwards.
        Clear();
        Show(DefaultList, _defaultColor);
        Show(BombPassList, _bombPassColor);
        Show(ProjectilePassList, _projectilePassColor);
        Show(ObstacleList, _obstacleColor);
        if (_showGrid)
            ShowGrid();
    }

    /// <summary>Marks the spawn points of players below an object.</summary>
    public void DrawPlayerSpawns(SceneObject parent)
    {
        // Direct children only; each ball takes its place's scale as well as its position.
        foreach (var place in parent.Transform.Children)
            Show(Solid(new Ball(Vector3.Zero, new Vector3(1.5f), Quaternion.Identity)), place.LocalToWorld, _playerSpawnColor);
    }

    public void RemoveCeil()
    {
        foreach (var house in Runtime.Current.Scenes.FindAll<BuildingController>())
        {
            if (house.GetComponentInChildren<Canopy>() is { } roof)
                roof.SceneObject.SetActive(false);
        }
    }

    protected override void OnEnable()
    {
        RedrawGizmos();
        if (_removeCeil)
            RemoveCeil();
    }

    protected override void OnDisable() => Clear();

    private List<Collider> Find(string layer) => Physics.FindColliders(LayerMask.Of(layer));

    private void Show(IReadOnlyList<Collider> colliders, Color color)
    {
        foreach (var collider in colliders)
        {
            if (ShapeOf(collider) is { } shape)
                Show(Solid(shape), collider.Transform.LocalToWorld, color);
        }
    }

    /// <summary>
    /// Boxes take half sizes and gain 0.6 at top and bottom: a height of 2 becomes 1 + 0.6 each
    /// way, 3.2 in all. A capsule's height includes its round ends, so the axis stops a radius
    /// short: height 2 and radius 0.5 put its ends 0.5 above and below the centre. Other colliders
    /// give null and stay unmarked.
    /// </summary>
    private static Shape? ShapeOf(Collider collider) => collider switch
    {
        BoxCollider box => new Box(box.Center, box.Size / 2 + new Vector3(0, 0.6f, 0), 0.01f, Quaternion.Identity),
        CapsuleCollider capsule => new Cone(
            capsule.Center - new Vector3(0, capsule.Height / 2 - capsule.Radius, 0), capsule.Center + new Vector3(0, capsule.Height / 2 - capsule.Radius, 0), capsule.Radius, capsule.Radius),
        SphereCollider sphere => new Ball(sphere.Center, new Vector3(sphere.Radius), Quaternion.Identity),
        _ => null,
    };

    /// <summary>Draws lines between the tiles.</summary>
    private void ShowGrid()
    {
        // Half the span, negative: -400 / 2 * 2 = -400, so the lines run from -400 to 400.
        var (left, bottom) = (-_widthInTiles / 2 * _tileSize, -_heightInTiles / 2 * _tileSize);
        // Applied after the translation, it turns the whole grid about the origin rather than each
        // line about its own middle.
        var turned = Matrix4x4.CreateFromQuaternion(Rotation.Yaw(45));
        var across = Solid(new Box(Vector3.Zero, new Vector3(MathF.Abs(left), 0.01f, 0.02f), 0.005f, Quaternion.Identity));
        var up = Solid(new Box(Vector3.Zero, new Vector3(0.02f, 0.01f, MathF.Abs(bottom)), 0.005f, Quaternion.Identity));
        // Inclusive, since 400 tiles need 401 lines.
        for (var i = 0; i <= _widthInTiles; i++)
            Show(up, Matrix4x4.CreateTranslation(left + i * _tileSize, 0, 0) * turned, new Color(0.5f, 0.5f, 0.5f));
        for (var i = 0; i <= _heightInTiles; i++)
            Show(across, Matrix4x4.CreateTranslation(0, 0, bottom + i * _tileSize) * turned, new Color(0.5f, 0.5f, 0.5f));
    }

    private static Mesh Solid(Shape shape)
    {
        var sculpture = new Sculpture { Detail = 0.5f };
        sculpture.Add(shape with { Role = ShapeRole.Part });
        return Sculptor.Mesh(sculpture);
    }

    private void Show(Mesh mesh, Matrix4x4 place, Color color)
    {
        var shown = new SceneObject("Gizmo", SceneObject);
        // Splits the matrix because the transform takes pose and scale separately.
        Matrix4x4.Decompose(place, out var scale, out var rotation, out var position);
        shown.Transform.SetPose(position, rotation);
        shown.Transform.LocalScale = scale;
        var renderer = shown.AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.SharedMaterials = [new Material("Toon") { Color = color }];
        renderer.Shadows = ShadowCasting.Off;
        _shown.Add(shown);
    }

    private void Clear()
    {
        foreach (var shown in _shown)
            shown.Destroy();

        _shown.Clear();
    }
}
