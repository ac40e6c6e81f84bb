using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop;

/// <summary>The uniform block "View" of all shaders.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct ViewData
{
    /// <summary>Converts the depth of clip space from the engine's range of 0 to 1 to OpenGL's range of -1 to 1.</summary>
    private static readonly Matrix4x4 DeviceDepth = Matrix4x4.Identity with { M33 = 2, M43 = -1 };

    /// <summary>How far the light of portraits moves towards the camera; 1 is half the way.</summary>
    private const float PortraitLight = 0.6f;

    public Matrix4x4 ViewProjection;
    public Matrix4x4 ShadowProjection;
    public Vector4 Position;
    public Vector4 ToLight;
    public Vector4 LightColor;
    public Vector4 ShadowColor;
    public Vector4 PictureSize;
    public Vector4 Time;
    public Vector4 Quality;

    public static ViewData Of(RenderView view, RenderSystem system, Time time, int shadowMapSize, int height)
    {
        var (settings, camera) = (system.Settings, view.Camera);
        var worldHeight = camera.Orthographic ? camera.OrthographicSize * 2 : 2 / camera.Projection.M22;
        var seconds = (float)(time.Now % 3600);
        return new ViewData
        {
            ViewProjection = view.ViewProjection * DeviceDepth,
            ShadowProjection = view.ShadowProjection * DeviceDepth,
            Position = new Vector4(view.Position, 1),
            ToLight = new Vector4(DirectionToLight(system, camera), 0),
            LightColor = ToVector(system.LightColor),
            ShadowColor = ToVector(settings.ShadowColor),
            PictureSize = new Vector4(height * camera.Aspect, height, worldHeight / height, camera.Orthographic ? 1 : 0),
            Time = new Vector4(seconds, MathF.Sin(seconds), time.Delta, 0),
            Quality = new Vector4(
                settings.HasExactOutlines ? -settings.OutlineWidth : settings.OutlineWidth, settings.Quality == GraphicsQuality.High ? 1 : 0, 1f / Math.Max(1, shadowMapSize), view.HasShadows ? 1 : 0),
        };
    }

    /// <summary>The direction to the light. For portraits it is nearer to the camera, so that no shadow falls across a face.</summary>
    private static Vector3 DirectionToLight(RenderSystem system, Camera camera)
    {
        var toLight = Vector3.Normalize(system.DirectionToLight);
        return camera.IsPortrait ? Vector3.Normalize(toLight - camera.Transform.Forward * PortraitLight) : toLight;
    }

    private static Vector4 ToVector(Color color) => new(color.R, color.G, color.B, color.A);
}
