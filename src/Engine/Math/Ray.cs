using System.Numerics;

namespace Engine;

/// <summary>A ray from a point; its direction has length 1.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>Finds the distance along the ray at which it meets a plane; false when it never does.</summary>
    public bool Meets(Plane plane, out float distance)
    {
        var along = Vector3.Dot(plane.Normal, Direction);
        distance = MathF.Abs(along) < 1e-6f ? -1 : -(Vector3.Dot(plane.Normal, Origin) + plane.D) / along;
        return distance >= 0;
    }
}
