/*
 * Moves the content by drag, wheel and its own speed, and keeps it within its ends. OnBeginDrag
 * records where finger and content start, and OnDrag places the content relative to both.
 * LateUpdate lets released content glide or measures the speed of dragged content, then updates
 * scrollbars and listeners through Report. OffsetAfter holds the rule for the ends that dragging,
 * wheel and gliding share; it expects a move relative to the content's present position, so it
 * must be asked before Place.
 */
using System.Numerics;

namespace Engine.Ui;

public sealed partial class ScrollRect : IPossibleDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    /// <summary>The speed, in canvas units per second, from which on a press only stops the content.</summary>
    private const float VisibleSpeed = 100;

    private Vector2 _dragStart;
    private Vector2 _contentStart;
    /// <summary>
    /// The content's position at the end of the previous LateUpdate, from which the drag speed is
    /// measured.
    /// </summary>
    private Vector2 _lastPosition;
    /// <summary>
    /// NaN marks that nothing was reported yet.
    /// </summary>
    private Vector2 _lastReported = new(float.NaN);

    /// <summary>Whether a finger drags the content.</summary>
    public bool IsDragging { get; private set; }

    public void OnPossibleDrag(PointerEvent pointer)
    {
        // What lies under the finger at this moment is there by chance.
        if (Velocity.Length() > VisibleSpeed)
            EventSystem.GiveUpPress(pointer);

        // Must come after the test above, which reads the speed that this clears.
        StopMovement();
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        // On failure IsDragging stays false, so OnDrag ignores the rest of the gesture.
        if (!Content.Exists() || !CanvasPoints.TryFindLocal(Viewport, pointer.Position, out _dragStart))
            return;

        _contentStart = Content.AnchoredPosition;
        IsDragging = true;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!IsDragging || !Content.Exists() || !CanvasPoints.TryFindLocal(Viewport, pointer.Position, out var point))
            return;

        // Counted from the start of the drag, not from the last event, so that corrections at the
        // ends do not add up.
        var position = _contentStart + point - _dragStart;
        var offset = OffsetAfter(position - Content.AnchoredPosition);
        position += offset;
        // The position is now exactly at the end; this lets it go beyond by a reduced distance. In
        // a window of 200, a pull of 100 too far shows about 43.
        if (MovementType == ScrollMovement.Elastic)
            position -= new Vector2(Rubber(offset.X, Viewport.Size.X), Rubber(offset.Y, Viewport.Size.Y));

        Place(position);
    }

    public void OnEndDrag(PointerEvent pointer) => IsDragging = false;

    public void OnScroll(PointerEvent pointer)
    {
        if (!Content.Exists())
            return;

        // Fingers on a trackpad never move exactly up or down.
        var turn = new Vector2(-pointer.Scroll.X, -pointer.Scroll.Y);
        // Lets an ordinary wheel move a list that is only horizontal: a Scroll.Y of -1 moves the
        // content left by ScrollSensitivity.
        if (Horizontal && !Vertical && MathF.Abs(turn.X) < MathF.Abs(turn.Y))
            turn = new Vector2(-turn.Y, 0);

        var position = Content.AnchoredPosition + turn * ScrollSensitivity;
        // The whole offset is added, so the wheel stops at the ends even if the movement is
        // elastic.
        Place(position + OffsetAfter(position - Content.AnchoredPosition));
    }

    /// <summary>Adjusts a running drag after content before the window has become longer or shorter.</summary>
    internal void Shift(float length, Axis axis)
    {
        // Without the new start, the next OnDrag would undo the shift; without the new last
        // position, the shift would count as speed. Horizontal content moves towards negative X as
        // the list scrolls on, hence the sign.
        var shift = axis == Axis.Vertical ? new Vector2(0, length) : new Vector2(-length, 0);
        (_contentStart, _lastPosition) = (_contentStart + shift, _lastPosition + shift);
    }

    protected override void LateUpdate()
    {
        if (!Content.Exists())
            return;

        var time = Runtime.Current.Time.UnscaledDelta;
        var offset = OffsetAfter(Vector2.Zero);
        if (!IsDragging && (offset != Vector2.Zero || Velocity != Vector2.Zero) && time > 0)
            Glide(offset, time);

        // Blends in the newest speed to smooth out jerks: a frame of 0.02 seconds counts for a
        // fifth, one of 0.1 or more replaces the old value.
        if (IsDragging && Inertia && time > 0)
            Velocity = Vector2.Lerp(Velocity, (Content.AnchoredPosition - _lastPosition) / time, Math.Clamp(time * 10, 0, 1));

        _lastPosition = Content.AnchoredPosition;
        Report();
    }

    private void Glide(Vector2 offset, float time)
    {
        var position = Content!.AnchoredPosition;
        var velocity = Velocity;
        for (var i = 0; i < 2; i++)
        {
            // Each axis is treated alone, so one can spring back while the other still glides.
            if (MovementType == ScrollMovement.Elastic && offset[i] != 0)
            {
                var speed = velocity[i];
                position[i] = Smoothing.Damp(position[i], position[i] + offset[i], ref speed, Elasticity, time);
                // Speeds below 1 become zero, so that the movement comes to an end.
                velocity[i] = MathF.Abs(speed) < 1 ? 0 : speed;
            }
            else if (Inertia)
            {
                // The power makes the slowdown independent of the frame rate: at 0.135, two half
                // seconds keep about 0.367 each, together 0.135.
                velocity[i] *= MathF.Pow(DecelerationRate, time);
                velocity[i] = MathF.Abs(velocity[i]) < 1 ? 0 : velocity[i];
                position[i] += velocity[i] * time;
            }
            else
                velocity[i] = 0;
        }

        Velocity = velocity;
        if (MovementType == ScrollMovement.Clamped)
            position += OffsetAfter(position - Content.AnchoredPosition);

        Place(position);
    }

    private void Place(Vector2 position)
    {
        var before = Content!.AnchoredPosition;
        // An axis that is not enabled keeps its value, whatever the caller computed.
        Content.AnchoredPosition = new Vector2(Horizontal ? position.X : before.X, Vertical ? position.Y : before.Y);
    }

    private void Report()
    {
        var position = NormalizedPosition;
        // The bars are updated before the comparison below, because their share can change while
        // the position stays the same.
        if (HorizontalScrollbar.Exists())
            HorizontalScrollbar.Show(position.X, Share(Axis.Horizontal));
        if (VerticalScrollbar.Exists())
            VerticalScrollbar.Show(position.Y, Share(Axis.Vertical));

        if (position == _lastReported)
            return;

        // The first position is only recorded; listeners hear of later changes.
        var isFirst = float.IsNaN(_lastReported.X);
        _lastReported = position;
        if (!isFirst)
            OnValueChanged.Invoke(position);
    }

    /// <summary>How far the content must move back, after a movement, so that it fills the window or is at its start.</summary>
    private Vector2 OffsetAfter(Vector2 move)
    {
        if (MovementType == ScrollMovement.Unrestricted)
            return Vector2.Zero;

        var (content, view) = (ContentRect(), Viewport.Rect);
        var (min, max) = (content.Min + move, content.Max + move);
        var offset = Vector2.Zero;
        // Content that is too narrow, or whose left edge lies inside the window, is aligned at the
        // left; otherwise only a gap at the right is closed. In a window from 0 to 200, content
        // from -350 to 150 gives 50. The vertical axis does the same from the top.
        if (Horizontal)
            offset.X = min.X > view.X || content.Width <= view.Width ? view.X - min.X : MathF.Max(0, view.Max.X - max.X);
        if (Vertical)
            offset.Y = max.Y < view.Max.Y || content.Height <= view.Height ? view.Max.Y - max.Y : MathF.Min(0, view.Y - min.Y);

        // Tiny remainders from rounding count as zero, or LateUpdate would keep correcting them.
        return new Vector2(MathF.Abs(offset.X) < 0.01f ? 0 : offset.X, MathF.Abs(offset.Y) < 0.01f ? 0 : offset.Y);
    }

    /// <summary>The rectangle of the content in the window's local space.</summary>
    private Rect ContentRect()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        Content!.GetLocalCorners(corners);
        var matrix = Content.LocalToWorld * Viewport.WorldToLocal;
        // Two opposite corners describe the rectangle as long as the content is not rotated
        // against the window.
        var (a, b) = (Vector3.Transform(corners[0], matrix), Vector3.Transform(corners[2], matrix));
        return Rect.FromMinMax(new Vector2(a.X, a.Y), new Vector2(b.X, b.Y));
    }

    private float Share(Axis axis) =>
        Content.Exists() && Content.Size[(int)axis] > 0 ? Math.Clamp(Viewport.Size[(int)axis] / Content.Size[(int)axis], 0, 1) : 1;

    private float PositionAlong(Axis axis)
    {
        if (!Content.Exists())
            return 0;

        var (content, view) = (ContentRect(), Viewport.Rect);
        var hidden = content.Size[(int)axis] - view.Size[(int)axis];
        // Content that fits reports its start, which is 1 at the top and 0 at the left. Otherwise,
        // with 300 hidden and the content's lower edge 75 below the window's, the result is 0.25.
        return hidden <= 0.01f ? axis == Axis.Vertical ? 1 : 0 : (view.Min[(int)axis] - content.Min[(int)axis]) / hidden;
    }

    private void MoveTo(Axis axis, float normalized)
    {
        if (!Content.Exists())
            return;

        var (content, view) = (ContentRect(), Viewport.Rect);
        var hidden = MathF.Max(0, content.Size[(int)axis] - view.Size[(int)axis]);
        var position = Content.AnchoredPosition;
        // The reverse of PositionAlong: it moves the content's lower edge to hidden * normalized
        // before the window's. It writes the position directly, so it also works on an axis that
        // players cannot scroll.
        position[(int)axis] += view.Min[(int)axis] - hidden * normalized - content.Min[(int)axis];
        Content.AnchoredPosition = position;
        var velocity = Velocity;
        // Stops this axis, so that a running glide does not carry the content away from the new
        // position.
        velocity[(int)axis] = 0;
        Velocity = velocity;
    }

    /// <summary>The distance by which content follows a drag beyond its end; it increases less and less.</summary>
    private static float Rubber(float beyond, float size) =>
        size <= 0 ? 0 : (1 - 1 / (MathF.Abs(beyond) * 0.55f / size + 1)) * size * MathF.Sign(beyond);
}
