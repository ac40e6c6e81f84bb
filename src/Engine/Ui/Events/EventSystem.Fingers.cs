using System.Numerics;

namespace Engine.Ui;

public sealed partial class EventSystem
{
    /// <summary>The width of a fingertip, in pixels on a screen of 96 dpi.</summary>
    private const float FingerWidth = 48;

    private const int Directions = 8;

    /// <summary>
    /// Finds the button that a finger means: buttons smaller than the fingertip also catch touches beside them, unless something else would
    /// answer there. Of a card and a small button on it, the button counts. The sticks of a match keep their touches: players do not look at them.
    /// </summary>
    private PointerHit FindMeant(Vector2 position, PointerHit hit)
    {
        if (EventCalls.FindHandler<IScreenControl>(hit.SceneObject).Exists())
            return hit;

        var (meant, nearest, width) = (hit, float.MaxValue, FingerWidth * PixelScale);
        for (var i = 0; i < 2 * Directions; i++)
        {
            var (y, x) = MathF.SinCos(i * MathF.Tau / Directions);
            FindAll(position + new Vector2(x, y) * (i < Directions ? width / 4 : width / 2), _hits);
            if (_hits is not [var near, ..] || EventCalls.FindHandler<IPointerClickHandler>(near.SceneObject) is not { Transform: RectTransform button }
                || button.GetComponent<Selectable>() is not { IsInteractable: true }
                || !AnswersFor<IPointerClickHandler>(hit, button) || !AnswersFor<IPointerDownHandler>(hit, button) || !AnswersFor<IDragHandler>(hit, button))
                continue;

            var area = CanvasPoints.AreaOf(button);
            var beside = Vector2.Max(Vector2.Abs(position - area.Center) - area.Size / 2, Vector2.Zero);
            var room = Vector2.Max(new Vector2(width) - area.Size, Vector2.Zero) / 2;
            if (beside.X <= room.X && beside.Y <= room.Y && beside.Length() < nearest)
                (meant, nearest) = (near, beside.Length());
        }

        return meant;
    }

    /// <summary>Whether a button is within the element that would handle an event at a place, or nothing would.</summary>
    private static bool AnswersFor<T>(PointerHit hit, Transform button) where T : class =>
        EventCalls.FindHandler<T>(hit.SceneObject) is not { } handler || (!ReferenceEquals(handler.Transform, button) && button.IsChildOf(handler.Transform));
}
