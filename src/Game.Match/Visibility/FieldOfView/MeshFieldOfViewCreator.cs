using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Simulation;

namespace Game.Match.Visibility;

/// <summary>Builds a mesh of the area around a target that obstacles do not block: a disc or a sector.</summary>
/// <remarks>The object has to turn with the target, and its scale is that of the shape.</remarks>
public partial class MeshFieldOfViewCreator : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial RenderSystem Rendering { get; }

    private const int MostObstacles = 20;
    private const float FullCircle = 360;
    private const float Radians = MathF.PI / 180;

    private readonly Collider[] _collidersBuffer = new Collider[MostObstacles];
    private readonly Mesh _dMesh = new() { Name = "Field of view", IsDynamic = true };
    private SightRay[] _rays = [];
    private (float Angle, float Rotation, float Radius, LayerMask Obstacles) _previous;
    private float _raycastDensity;

    /// <summary>The object that gives the position and direction; null for the component's own object.</summary>
    [Field] public SceneObject? TargetObj { get; set; }

    /// <summary>The angle of the sector in degrees.</summary>
    [Field] public float SectorAngle { get; set; } = FullCircle;

    /// <summary>The layers of obstacles.</summary>
    [Field] public LayerMask CollisionMask { get; set; }

    public bool ForceUpdateEveryLoop { get; set; }

    /// <summary>The radius at a scale of one.</summary>
    [Field] public float RadiusBase { get; set; } = 5;

    private bool IsFullCircle => SectorAngle == FullCircle;

    public void SetLayerMask(int mask) => CollisionMask = mask;

    public void UpdateLoop() => GenerateShape();

    /// <summary>Builds the mesh again if anything relevant has changed.</summary>
    public void GenerateShape()
    {
        var scale = Transform.LossyScale.X;
        var target = TargetObj.Exists() ? TargetObj.Transform : Transform;
        var rotation = -target.EulerAngles.Y * Radians;
        var current = (SectorAngle, IsFullCircle ? rotation : 0, RadiusBase * scale, CollisionMask);
        // With obstacles the mesh is always built again, because they appear, disappear and move without an event.
        if (current == _previous && CollisionMask == LayerMask.None && !ForceUpdateEveryLoop)
            return;

        _previous = current;
        if (scale > 0)
            Shape(_dMesh, CastRays(target.Position + Vector3.UnitY, rotation, scale));
        else
            _dMesh.Clear();
    }

    /// <summary>The share of the radius that the area covers in a direction.</summary>
    /// <param name="turns">The direction in the space of the shape, in full turns.</param>
    protected virtual float ReachAt(float turns) => 1;

    protected virtual void Shape(Mesh mesh, ReadOnlySpan<SightRay> rays)
    {
        var pieces = IsFullCircle ? rays.Length : rays.Length - 1;
        mesh.Resize(rays.Length + 1, pieces * 3);
        for (var i = 0; i < rays.Length; i++)
            mesh.Vertices[i] = Corner(rays[i].End, rays[i].Uv);

        mesh.Vertices[rays.Length] = Corner(Vector3.Zero, new Vector2(0.5f));
        for (var i = 0; i < pieces; i++)
            (mesh.Indices[i * 3], mesh.Indices[i * 3 + 1], mesh.Indices[i * 3 + 2]) = (rays.Length, (i + 1) % rays.Length, i);

        mesh.RecalculateBounds();
    }

    protected override void StartCallback()
    {
        if (GetComponent<MeshRenderer>() is { } shown)
            shown.Mesh = _dMesh;

        _raycastDensity = Rendering.Settings.Quality switch
        {
            GraphicsQuality.High => 0.2f,
            GraphicsQuality.Medium => 0.1f,
            _ => 1 / 15f,
        };
    }

    protected override void OnDestroy()
    {
        _dMesh.DestroyNow();
        base.OnDestroy();
    }

    /// <summary>Creates a corner of the flat mesh. The second texture coordinate stores the distance from the centre.</summary>
    protected static MeshVertex Corner(Vector3 place, Vector2 uv) =>
        new(place, Vector3.UnitY, new Color32(255, 255, 255), uv) { Uv2 = new Vector4((2 * uv - Vector2.One).Length(), 0, 0, 0) };

    private ReadOnlySpan<SightRay> CastRays(Vector3 origin, float rotation, float scale)
    {
        var count = Math.Max(2, (int)MathF.Round(_raycastDensity * SectorAngle));
        if (count > _rays.Length)
            _rays = new SightRay[count];

        var radius = RadiusBase * scale;
        var obstacles = CollisionMask == LayerMask.None ? 0 : Physics.OverlapSphere(origin, radius, _collidersBuffer, CollisionMask);
        var step = SectorAngle * Radians / (IsFullCircle ? count : count - 1);
        var start = (90 - SectorAngle / 2) * Radians;
        // Except at the sides of a sector, rays keep fixed directions in the world. Otherwise the outline would shimmer while the target turns.
        var phase = (start + rotation) % step;
        for (var i = 0; i < count; i++)
        {
            var angle = start + i * step - (IsFullCircle || (i > 0 && i < count - 1) ? phase : 0);
            var most = radius * ReachAt(angle / MathF.Tau);
            var reach = FreeWay(origin, angle + rotation, most, obstacles);
            var (up, right) = MathF.SinCos(-i * step);
            _rays[i] = new SightRay(
                new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * (reach / scale),
                new Vector2(right, up) * (most > 0 ? reach / most * 0.5f : 0) + new Vector2(0.5f),
                IsFree: reach == most);
        }

        return _rays.AsSpan(0, count);
    }

    private float FreeWay(Vector3 origin, float angle, float most, int obstacles)
    {
        var direction = new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle));
        foreach (var obstacle in _collidersBuffer.AsSpan(0, obstacles))
        {
            if (obstacle.Raycast(origin, direction, out var hit, most))
                most = hit.Distance;
        }

        return most;
    }
}
