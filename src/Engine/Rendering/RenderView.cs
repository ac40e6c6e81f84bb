/*
 * Gathers what one camera draws in a frame and what casts shadows into its view. Build finds the
 * renderers in the camera's volume, lets each add its draw calls to Draws, and passes their joint
 * bounds to BuildShadows, which fills ShadowCasters from a second search. Clear must run before
 * the next Build, because the search adds to _found without emptying it.
 */
using System.Numerics;

namespace Engine.Rendering;

/// <summary>The data of one camera within a frame.</summary>
public sealed class RenderView
{
    private readonly List<Renderer> _found = [];

    internal RenderView(RenderFrame frame)
    {
        Draws = new DrawList(frame);
        ShadowCasters = new DrawList(frame);
    }

    public Camera Camera { get; private set; } = null!;
    public Matrix4x4 ViewProjection { get; private set; }
    public Vector3 Position { get; private set; }

    /// <summary>The camera's draw calls, in rendering order.</summary>
    public DrawList Draws { get; }

    /// <summary>The draw calls for the shadow map of this view; empty for a view without shadows.</summary>
    public DrawList ShadowCasters { get; }

    /// <summary>The matrix from the world to the shadow map's clip space.</summary>
    public Matrix4x4 ShadowProjection { get; private set; }

    /// <summary>
    /// Check this before using ShadowProjection, which keeps its earlier value when a build finds
    /// no need for shadows.
    /// </summary>
    public bool HasShadows { get; private set; }

    /// <summary>Whether another view covers this one, which is then not drawn.</summary>
    public bool IsHidden { get; private set; }

    internal void Build(RenderSystem system, Camera camera, RenderFrame frame, bool isHidden)
    {
        (Camera, IsHidden) = (camera, isHidden);
        ViewProjection = camera.ViewProjection;
        Position = camera.Transform.Position;
        var frustum = new Frustum(camera.CullingMatrix);
        var seen = new Bounds();
        var volume = new ViewVolume(frustum);
        system.Index.Find(volume, camera.CullingMask, _found);
        Draws.Begin(camera, Position, volume, isShadowMap: false);
        foreach (var renderer in _found)
        {
            frame.See(renderer);
            // The default value means that nothing was found yet; encapsulating into it would
            // stretch the box to the world's origin.
            seen = seen == default ? renderer.Bounds : seen.Encapsulate(renderer.Bounds);
            renderer.Draw(Draws);
        }

        Draws.End();
        BuildShadows(system, frustum, seen);
    }

    internal void Clear()
    {
        Camera = null!;
        _found.Clear();
        Draws.Clear();
        ShadowCasters.Clear();
    }

    private void BuildShadows(RenderSystem system, in Frustum view, Bounds seen)
    {
        var toLight = Vector3.Normalize(system.DirectionToLight);
        // Objects outside the view can still cast shadows into it, so this volume also takes the
        // light's direction and the lowest point seen.
        var volume = new ViewVolume(view, toLight, seen.Min.Y);
        ShadowCasters.Begin(Camera, Position, volume, isShadowMap: true);
        var settings = system.Settings;
        // Draws must be complete by now, because a view without opaque draws gets no shadows.
        HasShadows = Camera.DrawsShadows && settings is { Shadows: true, ShadowDistance: > 0 }
            && settings.Quality != GraphicsQuality.Low && system.LightCastsShadows && Draws.OpaqueCount > 0;
        if (!HasShadows)
            return;

        ShadowProjection = ShadowFit.Around(Camera, seen, toLight, settings);
        var map = new Frustum(ShadowProjection);
        // The list still holds the camera's own renderers, which could otherwise be drawn into the
        // map twice.
        _found.Clear();
        system.Index.Find(volume, Camera.CullingMask, _found);
        foreach (var renderer in _found)
        {
            if (renderer.Shadows != ShadowCasting.Off && map.IntersectsFromAnywhereNear(renderer.Bounds))
                renderer.Draw(ShadowCasters);
        }

        ShadowCasters.End();
    }
}
