using System.Numerics;

namespace Engine.Rendering;

/// <summary>The space that a camera shows or, given a light, the space from which shadows fall into it.</summary>
internal readonly struct ViewVolume(Frustum frustum, Vector3 toLight = default, float ground = 0)
{
    /// <summary>Shadows of a light that stands low end after this way.</summary>
    private const float LongestShadow = 60;

    private readonly Frustum _frustum = frustum;

    public bool Touches(in Bounds bounds) => _frustum.Intersects(toLight == default ? bounds : WithShadow(bounds));

    /// <summary>The box together with its shadow down to the ground.</summary>
    private Bounds WithShadow(in Bounds bounds)
    {
        var height = MathF.Max(0, bounds.Max.Y - ground);
        var way = toLight.Y > 0 ? MathF.Min(LongestShadow, height / toLight.Y) : LongestShadow;
        return bounds.Encapsulate(bounds with { Center = bounds.Center - toLight * way });
    }
}
