/*
 * Reads and changes canvas rectangles through extension methods that keep no state of their own.
 * The two tests compare corners in world space or in screen pixels, while the setters each replace
 * one component of an offset and leave the other as it was. Only the visibility test needs the
 * injected screen, for its size in pixels.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Platform.Ui;

/// <summary>Edges, copies and visibility of canvas rectangles.</summary>
public static partial class RectTransformExtensions
{
    [Dependency] private static partial Screen Screen { get; }

    /// <summary>Whether the other rectangle lies strictly inside, in world space.</summary>
    public static bool Contains(this RectTransform lhs, RectTransform rhs)
    {
        Span<Vector3> outer = stackalloc Vector3[4];
        Span<Vector3> inner = stackalloc Vector3[4];
        lhs.GetWorldCorners(outer);
        rhs.GetWorldCorners(inner);
        // Corner 0 serves as the lower left and corner 2 as the upper right. Shared edges fail the
        // strict comparison, so a rectangle does not contain itself. Depth is ignored.
        return outer[0].X < inner[0].X && outer[2].X > inner[2].X && outer[0].Y < inner[0].Y && inner[2].Y < outer[2].Y;
    }

    public static float GetLocalLeft(this RectTransform rt) => rt.LocalPosition.X - rt.AnchorMin.X * rt.Size.X;

    public static float GetLocalRight(this RectTransform rt) => rt.LocalPosition.X + rt.Size.X * (1 - rt.AnchorMin.X);

    /// <summary>Copies pivot, anchors, rotation and position, but not the size.</summary>
    public static void CopyAnchors(this RectTransform lhs, RectTransform rhs)
    {
        lhs.Pivot = rhs.Pivot;
        lhs.AnchorMin = rhs.AnchorMin;
        lhs.AnchorMax = rhs.AnchorMax;
        lhs.LocalRotation = rhs.LocalRotation;
        // Set after pivot and anchors, because the anchored position is measured relative to them.
        lhs.AnchoredPosition = rhs.AnchoredPosition;
    }

    public static void Copy(this RectTransform lhs, RectTransform rhs)
    {
        lhs.CopyAnchors(rhs);
        lhs.SizeDelta = rhs.SizeDelta;
    }

    public static void SetLeft(this RectTransform rt, float left) => rt.OffsetMin = rt.OffsetMin with { X = left };

    /// <summary>
    /// The inset counts downwards from the top anchor, hence the sign: 20 gives an offset of -20.
    /// </summary>
    public static void SetTop(this RectTransform rt, float top) => rt.OffsetMax = rt.OffsetMax with { Y = -top };

    public static void SetBottom(this RectTransform rt, float bottom) => rt.OffsetMin = rt.OffsetMin with { Y = bottom };

    public static void DestroyChildren(this RectTransform rt)
    {
        // Runs backwards, so that a child that leaves the list does not shift the indices still to
        // come.
        for (var i = rt.ChildCount - 1; i >= 0; i--)
            rt.GetChild(i).SceneObject.Destroy();
    }

    /// <summary>Whether the camera shows at least one corner on the screen.</summary>
    public static bool IsVisibleFrom(this RectTransform rectTransform, Camera camera)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        foreach (var corner in corners)
        {
            var pixel = camera.WorldToScreenPoint(corner);
            // The upper bounds are exclusive: at a width of 1920, 1919.5 is on the screen and 1920
            // is not.
            if (pixel.X >= 0 && pixel.X < Screen.Width && pixel.Y >= 0 && pixel.Y < Screen.Height)
                return true;
        }

        return false;
    }
}
