using System.Numerics;

namespace Engine.Rendering;

/// <summary>Fits the light's frustum to the part of the world that a camera shows, so that the shadow map's resolution is used well.</summary>
internal static class ShadowFit
{
    private const float CasterReach = 60;

    public static Matrix4x4 Around(Camera camera, Bounds seen, Vector3 toLight, RenderSettings settings)
    {
        var light = Matrix4x4.CreateLookToLeftHanded(Vector3.Zero, -toLight, MathF.Abs(toLight.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY);
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        for (var corner = 0; corner < 4; corner++)
        {
            var ray = camera.ViewportPointToRay(new Vector2(corner & 1, corner >> 1));
            var far = MathF.Min(camera.FarClip, settings.ShadowDistance);
            Include(ray.At(Reach(ray, seen.Max.Y, far, entering: true)));
            Include(ray.At(Reach(ray, seen.Min.Y, far, entering: false)));
        }

        // Size and position change in whole steps, because the edges of shadows would otherwise flicker while the camera moves.
        var size = MathF.Ceiling(MathF.Max(max.X - min.X, max.Y - min.Y) / 2) * 2 + 2;
        var texel = size / 2048;
        var left = MathF.Floor(((min.X + max.X - size) / 2) / texel) * texel;
        var bottom = MathF.Floor(((min.Y + max.Y - size) / 2) / texel) * texel;
        return light * Matrix4x4.CreateOrthographicOffCenterLeftHanded(
            left, left + size, bottom, bottom + size, min.Z - CasterReach, max.Z + 1);

        void Include(Vector3 point)
        {
            var inLight = Vector3.Transform(point, light);
            min = Vector3.Min(min, inLight);
            max = Vector3.Max(max, inLight);
        }
    }

    /// <summary>The distance at which a ray that points down enters or leaves the range of heights that contains objects.</summary>
    private static float Reach(Ray ray, float height, float far, bool entering)
    {
        if (ray.Direction.Y > -1e-3f)
            return entering ? 0 : far;

        return Math.Clamp((height - ray.Origin.Y) / ray.Direction.Y, 0, far);
    }
}
