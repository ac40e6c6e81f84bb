using System.Numerics;

namespace Engine.Rendering;

/// <summary>One camera's share of a frame.</summary>
public sealed class RenderView
{
    internal RenderView(RenderFrame frame)
    {
        Draws = new DrawList(frame);
        ShadowCasters = new DrawList(frame);
    }

    public Camera Camera { get; private set; } = null!;
    public Matrix4x4 ViewProjection { get; private set; }
    public Vector3 Position { get; private set; }

    /// <summary>In the order of drawing.</summary>
    public DrawList Draws { get; }

    /// <summary>What the shadow map of this view shows; empty for a view without shadows.</summary>
    public DrawList ShadowCasters { get; }

    /// <summary>From the world to the shadow map's clip space.</summary>
    public Matrix4x4 ShadowProjection { get; private set; }

    public bool HasShadows { get; private set; }

    internal void Build(RenderSystem system, Camera camera, int frame)
    {
        Camera = camera;
        ViewProjection = camera.ViewProjection;
        Position = camera.Transform.Position;
        var frustum = new Frustum(camera.CullingMatrix);
        var renderers = system.Renderers;
        var seen = new Bounds();
        Draws.Begin(camera, Position, isShadowMap: false);
        for (var i = 0; i < renderers.Count; i++)
        {
            var renderer = renderers[i];
            if (!camera.CullingMask.Contains(renderer.Layer))
                continue;

            var bounds = renderer.Bounds;
            if (!frustum.Intersects(bounds))
                continue;

            renderer.LastSeenFrame = frame;
            if (renderer.Shadows == ShadowCasting.ShadowsOnly)
                continue;

            seen = seen == default ? bounds : seen.Encapsulate(bounds);
            renderer.Draw(Draws);
        }

        Draws.End();
        BuildShadows(system, seen);
    }

    private void BuildShadows(RenderSystem system, Bounds seen)
    {
        ShadowCasters.Begin(Camera, Position, isShadowMap: true);
        var settings = system.Settings;
        HasShadows = Camera.DrawsShadows && settings is { Shadows: true, ShadowDistance: > 0 }
            && settings.Quality != GraphicsQuality.Low && system.LightCastsShadows && Draws.OpaqueCount > 0;
        if (!HasShadows)
            return;

        ShadowProjection = ShadowFit.Around(Camera, seen, system.DirectionToLight, settings);
        var frustum = new Frustum(ShadowProjection);
        var renderers = system.Renderers;
        for (var i = 0; i < renderers.Count; i++)
        {
            var renderer = renderers[i];
            if (renderer.Shadows != ShadowCasting.Off && Camera.CullingMask.Contains(renderer.Layer)
                && frustum.IntersectsFromAnywhereNear(renderer.Bounds))
                renderer.Draw(ShadowCasters);
        }

        ShadowCasters.End();
    }
}
