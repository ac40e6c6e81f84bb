using System.Numerics;

namespace Game.Platform.Geometry;

/// <summary>Between the ground plane's points and world positions.</summary>
public static class GeometryExtensions
{
    public static Vector3 ToVector3(this Vector2 v, float y = 0) => new(v.X, y, v.Y);

    public static Vector2 ToVector2(this Vector3 v) => new(v.X, v.Z);
}
