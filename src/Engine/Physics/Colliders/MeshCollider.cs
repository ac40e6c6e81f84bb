using System.Numerics;
using Engine.Rendering;

namespace Engine.Physics;

/// <summary>A collider with the shape of a mesh: its solid convex hull, or its triangles as a thin surface.</summary>
public sealed partial class MeshCollider : Collider
{
    [Field] private Mesh? _mesh;

    /// <summary>Whether the convex hull of the mesh is solid, which is cheaper; otherwise only its triangles are.</summary>
    [Field] public partial bool IsConvex { get; set; } = true;

    private MeshShape _shape = new HullShape();

    /// <summary>The mesh; assign it again after its vertices have changed.</summary>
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
