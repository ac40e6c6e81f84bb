using System.Numerics;
using Engine.Rendering;

namespace Engine.Physics;

/// <summary>A shape made of a mesh's vertices, in world space: one hull, or many triangles.</summary>
internal abstract class MeshShape
{
    public Aabb Box { get; protected set; }

    /// <summary>The number of convex parts.</summary>
    public abstract int PartCount { get; }

    public abstract void Place(in Matrix4x4 toWorld, Mesh mesh);

    public abstract ReadOnlySpan<Vector3> CornersOf(int part);

    public abstract bool Overlaps(in RoundedBox shape);

    public abstract bool Ray(Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal);

    public abstract bool Sweep(in RoundedBox moving, Vector3 direction, ref float distance, out Vector3 point, out Vector3 normal);

    public abstract Vector3 Nearest(Vector3 point);
}
