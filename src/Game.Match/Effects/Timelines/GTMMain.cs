using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Tracks the progress of the effect on its object, for the <see cref="GTMModifier"/>s that animate the object along with it.</summary>
/// <remarks>The object returns to its original pose when the effect has ended.</remarks>
public sealed partial class GTMMain : Behaviour
{
    /// <summary>Whether the object is animated.</summary>
    [Field] public bool Play { get; set; } = true;

    /// <summary>Whether to read the time from the particle system on the same object. Otherwise another component sets the values below.</summary>
    [Field] public bool AutoTimer { get; set; } = true;

    /// <summary>Seconds by which the progress is ahead of the effect.</summary>
    [Field] public float Anticipation { get; set; }

    /// <summary>Duration of the effect in seconds, including the delay.</summary>
    [Field] public float Duration { get; set; }
    [Field] public float Delay { get; set; }

    private ParticleSystem? _effect;
    private bool _initPlay;

    public bool Playing { get; set; }
    public float Time { get; set; }

    /// <summary>Progress from 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>Pose of the object when the effect began.</summary>
    public Vector3 RestPosition { get; private set; }
    public Quaternion RestRotation { get; private set; }
    public Vector3 RestScale { get; private set; }

    /// <summary>True while the effect plays and its modifiers may act.</summary>
    public bool IsRunning => Playing && _initPlay;

    /// <summary>Updates the progress. Modifiers call this too, because they may run before this component.</summary>
    public float Refresh()
    {
        var length = Limit(Duration - Delay + Anticipation, Duration);

        // An effect of length 0 keeps its progress.
        if (length > 0)
            Progress = Limit(Time - Delay + Anticipation, Time) / length;

        return Progress;
    }

    protected override void Start()
    {
        _effect = GetComponent<ParticleSystem>();
        Rest();
    }

    protected override void Update()
    {
        if (Play)
        {
            Refresh();
            if (Playing && !_initPlay)
            {
                Rest();
                _initPlay = true;
            }
        }

        if (!Playing && _initPlay)
        {
            _initPlay = false;
            Transform.SetLocalPose(RestPosition, RestRotation);
            Transform.LocalScale = RestScale;
        }

        if (AutoTimer && _effect.Exists())
            Follow(_effect);
    }

    private static float Limit(float value, float highest) => MathF.Max(0, MathF.Min(value, highest));

    private void Rest() => (RestPosition, RestRotation, RestScale) = (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);

    private void Follow(ParticleSystem effect)
    {
        (Playing, Time) = (effect.IsPlaying, effect.Time);
        (Duration, Delay) = (effect.Main.Duration, effect.Main.StartDelay.Evaluate(effect.Time));
    }
}
