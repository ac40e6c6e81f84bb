using System.Numerics;

namespace Game.Platform.Geometry;

/// <summary>Converts between points of the ground plane and world positions.</summary>
public static class GeometryExtensions
{
    private const float ShortestDirection = 0.00001f;

    public static Vector3 ToVector3(this Vector2 v, float y = 0) => new(v.X, y, v.Y);

    public static Vector2 ToVector2(this Vector3 v) => new(v.X, v.Z);

    /// <summary>The vector with length 1; zero for a vector that is too short to have a direction.</summary>
    public static Vector3 ToDirection(this Vector3 v) => v.Length() > ShortestDirection ? Vector3.Normalize(v) : Vector3.Zero;
}
