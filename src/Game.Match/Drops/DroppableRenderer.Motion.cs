/*
 * Moves the item on three levels that add up: the root follows the pick-up or flies, the model's
 * parent bounces, and the model itself floats. ShowPlayerDropAnim puts the root where the item was
 * lost and starts two timers. UpdateLoop counts them down until CheckAnimation launches the
 * flight, and the root follows its parent again only after the flight. StopAnimation ends all of
 * this at once.
 */
using System.Numerics;
using Game.Platform.Collections;
using Game.Platform.Interpolation;

namespace Game.Match.Drops;

/// <remarks>The model smoothly follows its item and floats. An item that a player loses flies to its new position in a bounce.</remarks>
public partial class DroppableRenderer
{
    private const float FarthestGlide = 20;
    private const float AnimationDelay = 0.2f;
    private const float AnimationSeconds = 0.4f;
    private const float ThrownScale = 0.3f;
    private const float RestingHeight = 0.05f;

    private Vector3Interpolator _positionInterpolator;
    /// <summary>
    /// Seconds for which the root does not follow its parent; at zero or below it does.
    /// </summary>
    private float _ignoreInterpolationTimer = -1;
    private float _runAnimationTimer = -1;
    private bool _pendingAnim;
    private Vector3 _animCurrentPosition;
    private Tween _sequenceAnim;
    private bool _floatAnimationEnabled = true;
    private float _floatAnimLocalTime;

    /// <summary>Shows the flight from the player who lost the item.</summary>
    public void ShowPlayerDropAnim(Vector3 currentPosition, Vector3 lastPosition)
    {
        _ignoreInterpolationTimer = AnimationSeconds;
        _runAnimationTimer = AnimationDelay;
        _pendingAnim = true;
        _animCurrentPosition = currentPosition;
        _positionInterpolator.SetValue(currentPosition);
        Transform.Position = lastPosition;

        // Otherwise it would lie there at its full size until it flies, and suddenly shrink.
        Transform.LocalScale = new Vector3(ThrownScale);
    }

    private void UpdateRenderPosition()
    {
        _ignoreInterpolationTimer -= Runtime.Current.Time.Delta;
        var pickUp = Transform.Parent;
        if (_ignoreInterpolationTimer > 0 || !pickUp.Exists())
            return;

        _positionInterpolator.UpdateValue(pickUp.Position);
        Transform.Position = _positionInterpolator.CurrentValue;
    }

    private void UpdateFloatingAnimation()
    {
        if (!_skillModelObj.Exists())
            return;

        var height = RestingHeight;
        if (_floatAnimationEnabled)
        {
            // One cycle takes pi seconds. The clock stands still while floating is off, so the
            // motion later resumes at the same phase.
            height = _look.CenterY + _look.AmplitudeY * MathF.Sin(2 * _floatAnimLocalTime);
            _floatAnimLocalTime += Runtime.Current.Time.Delta;
        }

        var model = _skillModelObj.Transform;
        model.LocalPosition = model.LocalPosition with { Y = height };
    }

    private void CheckAnimation()
    {
        _runAnimationTimer -= Runtime.Current.Time.Delta;
        // The timer stays negative afterwards, so _pendingAnim keeps the flight from starting
        // again in each frame.
        if (_runAnimationTimer < 0 && _pendingAnim)
            RunAnimation();
    }

    private void RunAnimation()
    {
        _pendingAnim = false;
        // Restarted because the delay has used up 0.2 of the 0.4 seconds, and following would
        // otherwise resume halfway through the flight.
        _ignoreInterpolationTimer = AnimationSeconds;
        Transform.TweenMove(_animCurrentPosition, AnimationSeconds).Ease(Ease.Linear);
        Transform.TweenScale(1, AnimationSeconds).Ease(Ease.OutSine);

        // Rises to 2 and falls again during the 0.4 seconds of the move, then hops to 0.3 on the
        // spot for another 0.2 seconds.
        _sequenceAnim = Tween.Sequence()
            .Append(Lift(0, 2, 0.2f).Ease(Ease.OutCubic))
            .Append(Lift(2, 0, 0.2f).Ease(Ease.InSine))
            .Append(Lift(0, 0.3f, 0.1f).Ease(Ease.OutSine))
            .Append(Lift(0.3f, 0, 0.1f).Ease(Ease.InSine));
    }

    private Tween Lift(float from, float to, float seconds) =>
        Tween.Value(from, to, seconds, height => _skillModelParentObj.Transform.LocalPosition = new Vector3(0, height, 0));

    private void StopAnimation()
    {
        Tween.Kill(Transform, complete: true);
        // If the flight was still pending, no tween exists that could bring the scale back from
        // ThrownScale.
        Transform.LocalScale = Vector3.One;
        _sequenceAnim.Kill(complete: true);
        _pendingAnim = false;
        _runAnimationTimer = _ignoreInterpolationTimer = -1;
    }
}
