using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Converts points between the screen and canvas elements.</summary>
public static class CanvasPoints
{
    /// <summary>The camera that draws an element; null for an element outside of any canvas.</summary>
    public static Camera? CameraOf(Component element)
    {
        for (Transform? level = element.Transform; level.Exists(); level = level.Parent)
        {
            if (level.SceneObject.GetComponent<Canvas>() is { IsRoot: true } canvas)
                return canvas.Mode == CanvasMode.World && !canvas.Camera.Exists() ? Camera.Main : canvas.Camera;
        }

        return null;
    }

    /// <summary>Converts a screen point to an element's local space.</summary>
    public static bool TryFindLocal(RectTransform element, Vector2 screen, out Vector2 point)
    {
        point = default;
        return CameraOf(element) is { } camera && Canvas.TryMeet(camera.ScreenPointToRay(screen), element, out point);
    }

    /// <summary>Converts a world point to the screen, as seen by the camera of an element's canvas.</summary>
    public static Vector2 ToScreen(Component element, Vector3 world)
    {
        if (CameraOf(element) is not { } camera)
            return new Vector2(world.X, world.Y);

        var screen = camera.WorldToScreenPoint(world);
        return new Vector2(screen.X, screen.Y);
    }

    /// <summary>The rectangle of an element on the screen, in pixels.</summary>
    public static Rect AreaOf(RectTransform element)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        return Rect.FromMinMax(ToScreen(element, corners[0]), ToScreen(element, corners[2]));
    }
}
