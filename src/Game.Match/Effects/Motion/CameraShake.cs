/*
 * Moves the target's local position by smooth noise, scaled by a curve over the given time. The
 * target is a separate field and need not be this component's own object.
 */
using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Shakes an object for some time around its parent's position.</summary>
public sealed partial class CameraShake : Behaviour
{
    [Field] private Transform _target = null!;
    [Field] private Vector3 _bounds = Vector3.One;
    [Field] private float _speed = 8;

    /// <summary>Strength over the duration.</summary>
    [Field] private MinMaxCurve _inertiaCurve = new(1, AnimationCurve.Linear(0, 1, 1, 0));

    public void Shake(float seconds)
    {
        // Ends a shake that still runs, as two routines would both write the target's position.
        StopAllRoutines();
        StartRoutine(Run(seconds));
    }

    private IEnumerable<Wait> Run(float seconds)
    {
        for (var time = 0f; time <= seconds;)
        {
            time += Runtime.Current.Time.Delta;
            var now = Runtime.Current.Time.Now * _speed;
            // The two constants make each axis read another stretch of noise, so they do not move
            // in step.
            var offset = new Vector3(NoiseShaker.Noise(now + 300), NoiseShaker.Noise(now + 100), 0) * _bounds;
            _target.LocalPosition = offset * _inertiaCurve.Evaluate(time / seconds);
            yield return Wait.EndOfFrame;
        }
    }
}
