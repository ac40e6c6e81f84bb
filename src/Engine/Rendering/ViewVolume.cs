using System.Numerics;

namespace Engine.Rendering;

/// <summary>The space that a camera sees; with a light, also the space from which objects cast shadows into the view.</summary>
internal readonly struct ViewVolume(Frustum frustum, Vector3 toLight = default, float ground = 0)
{
    /// <summary>The maximum length of a shadow in world units, for a light near the horizon.</summary>
    private const float LongestShadow = 60;

    private readonly Frustum _frustum = frustum;

    public bool Touches(in Bounds bounds) => _frustum.Intersects(toLight == default ? bounds : WithShadow(bounds));

    /// <summary>The box extended by its shadow down to the ground.</summary>
    private Bounds WithShadow(in Bounds bounds)
    {
        var height = MathF.Max(0, bounds.Max.Y - ground);
        var way = toLight.Y > 0 ? MathF.Min(LongestShadow, height / toLight.Y) : LongestShadow;
        return bounds.Encapsulate(bounds with { Center = bounds.Center - toLight * way });
    }
}
