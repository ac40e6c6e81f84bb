using System.Numerics;

namespace Engine.Physics;

/// <summary>The base class of colliders: shapes that follow their objects and block bodies or, as triggers, only detect them.</summary>
/// <remarks>A trigger detects another collider when at least one of the two belongs to a <see cref="Rigidbody"/>.</remarks>
[Reusable]
public abstract partial class Collider : Component
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field] public partial bool IsTrigger { get; set; }

    /// <summary>The centre of the shape, in the object's local space.</summary>
    [Field] public partial Vector3 Center { get; set; }

    [Kept] private Action? _onPoseChanged;
    [Kept] private Action<SceneObject>? _onLayerChanged;
    private Transform? _followed;
    private int _shapeVersion = -1;

    /// <summary>The axis-aligned box around the shape, in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            FollowTransform();
            return Bounds.FromMinMax(Box.Min, Box.Max);
        }
    }

    /// <summary>The body on this object or the nearest one above it; null for static colliders.</summary>
    public Rigidbody? Body => FindBody();

    /// <summary>The colliders that overlapped this one in the last step, if one of the two is a trigger.</summary>
    public IReadOnlyList<Collider> Overlapping => Touching;

    internal Rigidbody? AttachedBody { get; set; }

    /// <summary>The index of the collider's leaf in the world's search tree; negative while it is not in the tree.</summary>
    internal int Leaf { get; set; } = -1;

    internal bool IsStale { get; set; }

    /// <summary>Whether the collider changed since the last step, other than by the movement of its body.</summary>
    internal bool IsAltered { get; set; }

    /// <summary>The colliders that overlap this one, if one of the two is a trigger.</summary>
    internal List<Collider> Touching { get; } = [];

    internal RoundedBox Shape { get; private set; }
    internal Aabb Box { get; private set; }

    /// <summary>The shape relative to the attached body's position, which does not change when the body moves.</summary>
    internal RoundedBox ShapeOnBody { get; private set; }

    /// <summary>The shape of a mesh collider; all others are rounded boxes.</summary>
    internal virtual MeshShape? Surface => null;

    /// <summary>The physics world that contains the collider; null while it is disabled, and for templates.</summary>
    internal PhysicsWorld? World { get; private set; }

    /// <summary>The point of the shape nearest to a given point; a point inside the shape is returned unchanged.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        FollowTransform();
        return Surface is { } mesh ? mesh.Nearest(point) : Shape.Nearest(point);
    }

    /// <summary>Casts a ray against this collider alone.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, out RaycastHit hit, float maxDistance = float.PositiveInfinity)
    {
        FollowTransform();
        var way = Exact.Direction(direction, Vector3.Zero);
        var distance = MathF.Min(maxDistance, PhysicsWorld.FarthestDistance);
        hit = default;
        if (way == Vector3.Zero || !CastRay(origin, way, ref distance, out var normal))
            return false;

        hit = new RaycastHit(this, origin + way * distance, normal, distance);
        return true;
    }

    internal bool CastRay(Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal) =>
        Surface is { } mesh
            ? mesh.Ray(origin, direction, ref distance, out normal)
            : ShapeCasts.Ray(Shape, origin, direction, ref distance, out normal);

    internal bool Overlaps(in RoundedBox other) =>
        Surface is { } mesh ? mesh.Overlaps(other) : ShapeTests.Overlap(other, Shape);

    /// <summary>Updates the shape in the world if the transform has changed.</summary>
    internal void FollowTransform()
    {
        var version = Transform.Version;
        if (version == _shapeVersion)
            return;

        _shapeVersion = version;
        Shape = Place(Transform.LocalToWorld);
        Box = Surface?.Box ?? Shape.Bounds;
    }

    /// <summary>
    /// Computes the shape relative to the body without the body's position, so that rounding is the same everywhere in the world.
    /// </summary>
    internal void MeasureOnBody(Rigidbody body)
    {
        var toBody = Matrix4x4.Identity;
        for (var level = Transform; ; level = level.Parent!)
        {
            var isBody = level == body.Transform;
            var local = Matrix4x4.CreateScale(level.LocalScale) * Matrix4x4.CreateFromQuaternion(isBody ? level.Rotation : level.LocalRotation);
            local.Translation = isBody ? Vector3.Zero : level.LocalPosition;
            toBody *= local;
            if (isBody)
                break;
        }

        ShapeOnBody = Surface is null ? Place(toBody) : Shape.Moved(-body.Transform.Position);
    }

    internal Rigidbody? FindBody()
    {
        for (var level = Transform; level.Exists(); level = level.Parent)
        {
            if (level.SceneObject.GetComponent<Rigidbody>() is { IsActiveAndEnabled: true } body)
                return body;
        }

        return null;
    }

    /// <summary>The shape after a transform.</summary>
    private protected abstract RoundedBox Place(in Matrix4x4 toWorld);

    /// <summary>Tells the physics world that a setting of the shape has changed.</summary>
    private protected void OnFieldChanged()
    {
        _shapeVersion = -1;
        World?.Alter(this);
    }

    protected internal override void OnValidate()
    {
        base.OnValidate();
        OnFieldChanged();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Physics.Forget(this);
    }

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        if (!on)
        {
            _followed!.PoseChanged -= _onPoseChanged;
            SceneObject.LayerChanged -= _onLayerChanged;
            World!.Remove(this);
            World = null;
            return;
        }

        _followed = Transform;
        _followed.PoseChanged += _onPoseChanged ??= () => World?.Follow(this);
        SceneObject.LayerChanged += _onLayerChanged ??= _ => World?.Alter(this);
        World = Physics;
        World.Add(this);
    }
}
