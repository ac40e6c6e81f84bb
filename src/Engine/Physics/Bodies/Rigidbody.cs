using System.Numerics;

namespace Engine.Physics;

/// <summary>
/// Gives an object a physics body. A dynamic body moves by its velocity, slides along walls and pushes others; a kinematic body only
/// follows its transform.
/// </summary>
/// <remarks>
/// Bodies move on the ground plane as upright cylinders around their first solid collider; they never rotate or fall.
/// A dynamic body has a position of its own: <see cref="PhysicsWorld.PushTransforms"/> takes over a changed transform,
/// and after a step the transform follows the body.
/// </remarks>
[Reusable]
public sealed partial class Rigidbody : Component
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field] public partial bool IsKinematic { get; set; }
    [Field] public CollisionDetection Detection { get; set; }

    /// <summary>The share of its velocity that a body loses per second.</summary>
    [Field] public float Drag { get; set; }

    private Vector3 _position;
    private Vector3 _velocity;
    private Vector3 _exchanged;
    private PhysicsWorld? _world;

    /// <summary>World units per second. Without contacts, a body moves by exactly velocity times time in a step.</summary>
    /// <remarks>NaN and infinity count as 0; otherwise one invalid body would corrupt all bodies that it touches.</remarks>
    public Vector3 Velocity
    {
        get => _velocity;
        set => _velocity = IsFinite(value) ? value : Vector3.Zero;
    }

    /// <summary>The position of the body; setting it changes the transform of a dynamic body only at the next step.</summary>
    public Vector3 Position
    {
        get => IsSimulated ? _position : Transform.Position;
        set
        {
            if (IsSimulated)
                Place(value);
            else
                Transform.Position = value;
        }
    }

    /// <summary>All active colliders of this body.</summary>
    internal List<Collider> Colliders { get; } = [];

    internal Surroundings Surroundings { get; } = new();

    /// <summary>The cylinder that stands for the body in collisions.</summary>
    internal BodyShape Outline { get; set; }

    /// <summary>The centre of the cylinder on the ground plane.</summary>
    internal Vector2 Ground => _position.OnGround() + Outline.Offset;

    /// <summary>Whether the body may still move or overlap: false once it has come to rest, until something changes.</summary>
    internal bool IsUnsettled { get; set; } = true;

    internal bool IsSimulated => _world != null && !IsKinematic;

    internal void Place(Vector3 position)
    {
        if (_position == position || !IsFinite(position))
            return;

        _position = position;
        IsUnsettled = true;
    }

    /// <summary>Takes over the transform's position if code has changed it since the last step.</summary>
    internal void TakeWrittenPose()
    {
        if (Transform.Position != _exchanged)
            TakePose();
    }

    /// <summary>Moves the transform to the body's position; true if the body had moved.</summary>
    internal bool GivePose()
    {
        if (_exchanged == _position)
            return false;

        Transform.Position = _position;
        _exchanged = Transform.Position;
        return true;
    }

    protected internal override void OnValidate()
    {
        base.OnValidate();
        _world?.Reattach(this);
    }

    partial void OnIsKinematicChanged()
    {
        Velocity = Vector3.Zero;
        TakePose();
        _world?.Reattach(this);
    }

    private static bool IsFinite(Vector3 value) => float.IsFinite(value.X) && float.IsFinite(value.Y) && float.IsFinite(value.Z);

    private void TakePose()
    {
        _exchanged = Transform.Position;
        Place(_exchanged);
        IsUnsettled = true;
    }

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        if (on)
        {
            _world = Physics;
            TakePose();
            _world.Add(this);
        }
        else
        {
            _world!.Remove(this);
            _world = null;
        }
    }
}
