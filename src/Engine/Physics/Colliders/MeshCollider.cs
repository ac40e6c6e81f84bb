using System.Numerics;

namespace Engine.Physics;

/// <summary>A collider of triangles: a thin surface, or everything inside their hull.</summary>
public sealed partial class MeshCollider : Collider
{
    [Field] private bool _isConvex = true;

    private readonly MeshShape _shape = new();
    private Vector3[] _vertices = [];
    private int[] _triangles = [];

    /// <summary>The collider is solid up to the hull of its corners; else only its triangles are.</summary>
    public bool IsConvex
    {
        get => _isConvex;
        set
        {
            _isConvex = value;
            Change();
        }
    }

    internal override MeshShape Mesh => _shape;

    /// <summary>Sets the corners, in the object's own space, and three indices a triangle.</summary>
    public void SetTriangles(Vector3[] vertices, int[] triangles)
    {
        _vertices = vertices;
        _triangles = triangles;
        Change();
    }

    private protected override RoundedBox Place(in Matrix4x4 toWorld)
    {
        _shape.Place(Matrix4x4.CreateTranslation(Center) * toWorld, _vertices, _triangles, _isConvex);
        var half = (_shape.Box.Max - _shape.Box.Min) * 0.5f;
        return RoundedBox.Box(_shape.Center, half, Quaternion.Identity);
    }
}
