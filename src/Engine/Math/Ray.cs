using System.Numerics;

namespace Engine;

/// <summary>A ray, which begins at a point and never ends; its direction has length one.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>How far along the ray a plane is met, if it is.</summary>
    public bool Meets(Plane plane, out float distance)
    {
        var along = Vector3.Dot(plane.Normal, Direction);
        distance = MathF.Abs(along) < 1e-6f ? -1 : -(Vector3.Dot(plane.Normal, Origin) + plane.D) / along;
        return distance >= 0;
    }
}
