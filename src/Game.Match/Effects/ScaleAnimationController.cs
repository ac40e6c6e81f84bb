/*
 * Play rewinds the clock, and each Update then advances it, evaluates one curve per axis and gives
 * the same scale to all targets. Playback ends by itself after the longest curve, or early through
 * Stop.
 */
using System.Numerics;

namespace Game.Match.Effects;

/// <summary>Animates the scale of objects along curves.</summary>
public partial class ScaleAnimationController : Behaviour
{
    /// <summary>
    /// Position on the curves' time axis, not in seconds. With a Duration of 2, a curve of length 1
    /// takes 2 seconds.
    /// </summary>
    private float _time;
    private bool _isPlaying;

    [Field] public AnimationCurve CurveX { get; set; } = AnimationCurve.One;
    [Field] public AnimationCurve CurveY { get; set; } = AnimationCurve.One;
    [Field] public AnimationCurve CurveZ { get; set; } = AnimationCurve.One;

    /// <summary>Seconds for one unit of the curves' time.</summary>
    [Field] public float Duration { get; set; } = 1;

    [Field] public List<SceneObject> TargetObjects { get; set; } = [];

    public void AddObjectToAnimate(SceneObject obj) => TargetObjects.Add(obj);

    public void Play()
    {
        _time = 0;
        _isPlaying = true;
    }

    /// <summary>Stops and leaves the objects at their present scale.</summary>
    public void Stop() => _isPlaying = false;

    protected override void Update()
    {
        if (!_isPlaying)
            return;

        _time += Runtime.Current.Time.Delta / Duration;
        var scale = new Vector3(CurveX.Evaluate(_time), CurveY.Evaluate(_time), CurveZ.Evaluate(_time));
        foreach (var target in TargetObjects)
        {
            // Targets may be destroyed while they are in the list.
            if (target.Exists())
                target.Transform.LocalScale = scale;
        }

        // Checked after the scale is set, so the last frame still applies the values at or just
        // past the end.
        _isPlaying = _time < MathF.Max(CurveX.Length, MathF.Max(CurveY.Length, CurveZ.Length));
    }
}
