/*
 * Turns the curves of an effect at one moment into the scale, position, rotation or colour of the
 * element. Show calls a method here for each channel that the effect enables, with one Moment for
 * all of them. The results start from the stored rest values, not from the pose on screen, so
 * offsets don't add up from frame to frame. A swipe also measures the element and the canvas on
 * its first frame, and rewrites the rest Position from that.
 */
using System.Numerics;
using Engine.Ui;

namespace Game.Platform.Tweens;

public sealed partial class UITween_ActionExecution
{
    /// <summary>
    /// With XYScale, X and Y follow their own curves and Z becomes 1. Otherwise the X curve scales
    /// all three axes.
    /// </summary>
    private void ShowScale(UITween_Effect effect, Moment at) => TargetObject.Transform.LocalScale = effect.XYScale
        ? new Vector3(
            Scale.X * at.Of(effect.ScaleCurve_X) * effect.ScaleMultiplier,
            Scale.Y * at.Of(effect.ScaleCurve_Y) * effect.ScaleMultiplier,
            1)
        : Scale * (at.Of(effect.ScaleCurve_X) * effect.ScaleMultiplier);

    private void ShowMove(UITween_Effect effect, Moment at)
    {
        var offset = effect.OffSetPosition;
        if (effect.XYMove)
        {
            _auxLocalPosition.X = LocalPosition.X + offset.X * at.Of(effect.MoveCurve_X);
            _auxLocalPosition.Y = LocalPosition.Y + offset.Y * at.Of(effect.MoveCurve_Y);
        }
        else
            _auxLocalPosition = LocalPosition + offset * at.Of(effect.MoveCurve_X);

        TargetObject.Transform.LocalPosition = _auxLocalPosition;
    }

    private void ShowMoveTowards(UITween_Effect effect, Moment at, Vector3 target)
    {
        // Rest X 100, target X 300, curve 0.5 and offset 10 give 100 + 200 * 0.5 + 10 = 210. The
        // target's position is passed in on each call, so a moving target is followed.
        var way = target - Position;
        if (effect.XYMoveTowards)
        {
            _auxPosition.X = Position.X + way.X * at.Of(effect.MoveTowardsCurve_X) + at.Of(effect.OffsetMoveTowardsCurve_X);
            _auxPosition.Y = Position.Y + way.Y * at.Of(effect.MoveTowardsCurve_Y) + at.Of(effect.OffsetMoveTowardsCurve_Y);
        }
        else
        {
            _auxPosition = Position + way * at.Of(effect.MoveTowardsCurve_X);
            _auxPosition.X += effect.OffsetMoveTowardsCurve_X.Evaluate(at.Time);
            _auxPosition.Y += effect.OffsetMoveTowardsCurve_Y.Evaluate(at.Time);
        }

        TargetObject.Transform.Position = _auxPosition;
    }

    private void ShowRotation(UITween_Effect effect, Moment at)
    {
        // EulerAngles is the end value, not an amount added to the rest: curve 0 gives Rotation,
        // curve 1 gives EulerAngles.
        var way = effect.EulerAngles - Rotation;

        // The curves of Y and Z are swapped in all existing effects.
        TargetObject.Transform.LocalEulerAngles = effect.XYZRotation
            ? Rotation + way * new Vector3(at.Of(effect.RotationCurve_X), at.Of(effect.RotationCurve_Z), at.Of(effect.RotationCurve_Y))
            : Rotation + way * at.Of(effect.RotationCurve_X);
    }

    private void ShowSwipe(UITween_Effect effect, Moment at)
    {
        // Measuring has to happen before the swipe first moves the element, because FindSwipeStart
        // derives the rest Position from where the corners are now.
        if (!_gotSwipeInfo)
        {
            _gotSwipeInfo = true;
            FindSwipeStart(effect.SwipeFrom);
        }

        // Start X -100, rest X 300 and curve 0.75 give -100 + 400 * 0.75 = 200.
        TargetObject.Transform.Position = _auxPosition + (Position - _auxPosition) * at.Of(effect.SwipeCurve);
    }

    /// <summary>Finds the position just outside the edge of the canvas.</summary>
    private void FindSwipeStart(SwipeFrom from)
    {
        if (!_rect.Exists() || TargetObject.Transform.Root.GetComponentInChildren<Canvas>() is not { } canvas)
            return;

        Span<Vector3> own = stackalloc Vector3[4];
        Span<Vector3> edges = stackalloc Vector3[4];
        _rect.GetWorldCorners(own);
        canvas.RectTransform.GetWorldCorners(edges);
        var (width, height) = (MathF.Abs(own[0].X - own[2].X), MathF.Abs(own[1].Y - own[3].Y));
        // The full size is added, so the element clears the edge for any pivot from 0 to 1: canvas
        // top 1080, height 100 and pivot 0.5 put its lower side at 1130.
        _auxPosition = from switch
        {
            SwipeFrom.Top => Position with { Y = edges[1].Y + height },
            SwipeFrom.Bottom => Position with { Y = edges[3].Y - height },
            SwipeFrom.Right => Position with { X = edges[2].X + width },
            _ => Position with { X = edges[0].X - width },
        };
        // Rebuilds the pivot's position from the corners: centre 500, width 200 and pivot 0 give
        // 500 - 100 = 400, the left side.
        Position = new Vector3(
            (own[0].X + own[2].X) / 2 + width * (_rect.Pivot.X * 2 - 1) / 2,
            (own[1].Y + own[3].Y) / 2 + height * (_rect.Pivot.Y * 2 - 1) / 2,
            Position.Z);
    }

    private void ShowColor(UITween_Effect effect, Moment at)
    {
        var (rest, color) = (Color, at.Of(effect.RecolorGradient));
        // Mix fades from the rest colour to the gradient as time goes from 0 to 1. Add and
        // Multiply work per component, alpha included, without clamping. The default case takes
        // only the alpha from the gradient.
        var result = effect.RecolorBlend switch
        {
            BlendMode.Switch => color,
            BlendMode.Mix => Color.Lerp(rest, color, Math.Clamp(at.Time, 0, 1)),
            BlendMode.Add => new Color(rest.R + color.R, rest.G + color.G, rest.B + color.B, rest.A + color.A),
            BlendMode.Multiply => new Color(rest.R * color.R, rest.G * color.G, rest.B * color.B, rest.A * color.A),
            _ => rest with { A = color.A },
        };
        Paint(result);
    }

    private void Paint(Color color)
    {
        if (_image.Exists())
            _image.Color = color;
        if (_rawImage.Exists())
            _rawImage.Color = color;
        if (_text.Exists())
            _text.Color = color;
    }
}
