/*
 * Scrolls a scroll view to a child by tweening the content's local position. BringChildIntoView
 * derives a target from the child's position and subtracts a correction, for which
 * TransformRectFromTo measures the content in viewport space. The tween is only started here, so
 * scrolling goes on after the method returns.
 */
using System.Numerics;
using Engine.Ui;
using Game.Platform.Collections;

namespace Game.Platform.Objects;

public static partial class EngineExtensions
{
    /// <summary>The transform, if it is a canvas rectangle.</summary>
    public static RectTransform? GetRectTransform(this SceneObject o) => o.Transform as RectTransform;

    public static RectTransform? GetRectTransform(this Component t) => t.Transform as RectTransform;

    /// <summary>Scrolls until the child is visible.</summary>
    public static void BringChildIntoView(
        this ScrollRect instance, RectTransform child, bool forceUpdateRectTransforms = false, float duration = 0.625f, Action? onComplete = null)
    {
        var (content, viewport) = (instance.Content!, instance.Viewport);
        // Positions and rectangles are read below, so pending layout changes have to be applied
        // first.
        if (forceUpdateRectTransforms)
        {
            LayoutSystem.RebuildNow(content);
            LayoutSystem.RebuildNow(viewport);
        }

        var target = -(viewport.LocalPosition + child.LocalPosition) * viewport.LocalScale;
        var (inner, outer) = (TransformRectFromTo(content, viewport), viewport.Rect);
        // Per axis, this is the gap between the content's present edge and the viewport's, or 0
        // where the content reaches past it. A minimum of 20 against 0 gives 20.
        var correction = Vector2.Max(inner.Min - outer.Min, Vector2.Zero) + Vector2.Min(inner.Max - outer.Max, Vector2.Zero);
        var tween = content.TweenLocalMove(new Vector3(target.X - correction.X, target.Y - correction.Y, 0), duration).Ease(Ease.InOutQuart);
        if (onComplete != null)
            tween.OnComplete(onComplete);

        if (forceUpdateRectTransforms)
            LayoutSystem.RebuildNow(content);
    }

    /// <summary>Converts a rectangle to the space of another one.</summary>
    private static Rect TransformRectFromTo(RectTransform from, RectTransform to)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        from.GetWorldCorners(corners);
        foreach (ref var corner in corners)
            corner = to.InverseTransformPoint(corner);

        // Width and height come from three corners, which presumes that neither rectangle is
        // rotated against the other.
        return new Rect(corners[0].X, corners[0].Y, corners[2].X - corners[1].X, corners[1].Y - corners[0].Y);
    }
}
