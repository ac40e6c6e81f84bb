using System.Numerics;
using Engine.Rendering;

namespace Engine.Physics;

/// <summary>A collider in the form of a mesh: everything inside its hull, or its triangles as a thin surface.</summary>
public sealed partial class MeshCollider : Collider
{
    [Field] private Mesh? _mesh;

    /// <summary>The collider is solid up to the hull of its corners, the cheaper form; else only its triangles are.</summary>
    [Field] public partial bool IsConvex { get; set; } = true;

    private MeshShape _shape = new HullShape();

    /// <summary>The mesh; assign it again after changing its corners.</summary>
    public Mesh? Mesh
    {
        get => _mesh;
        set
        {
            _mesh = value;
            OnFieldChanged();
        }
    }

    internal override MeshShape Surface => _shape;

    private protected override RoundedBox Place(in Matrix4x4 toWorld)
    {
        if (IsConvex != _shape is HullShape)
            _shape = IsConvex ? new HullShape() : new SurfaceShape();

        if (_mesh.Exists())
            _shape.Place(Matrix4x4.CreateTranslation(Center) * toWorld, _mesh);

        return RoundedBox.Box(_shape.Box.Center, (_shape.Box.Max - _shape.Box.Min) * 0.5f, Quaternion.Identity);
    }
}
