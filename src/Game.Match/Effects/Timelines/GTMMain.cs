using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Follows how far the effect on its object has played; <see cref="GTMModifier"/>s move, turn and colour the object along with it.</summary>
/// <remarks>The object goes back to its pose when the effect has ended.</remarks>
public sealed partial class GTMMain : Behaviour
{
    /// <summary>While off, the object is left alone.</summary>
    [Field] public bool Play { get; set; } = true;

    /// <summary>Keeps time by the particle system beside it; otherwise somebody else sets the values below.</summary>
    [Field] public bool AutoTimer { get; set; } = true;

    /// <summary>Seconds by which the progress runs ahead of the effect.</summary>
    [Field] public float Anticipation { get; set; }

    /// <summary>Seconds that the effect takes, with those before it begins.</summary>
    [Field] public float Duration { get; set; }
    [Field] public float Delay { get; set; }

    private ParticleSystem? _effect;
    private bool _initPlay;

    public bool Playing { get; set; }
    public float Time { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>The pose that the object had when the effect began.</summary>
    public Vector3 RestPosition { get; private set; }
    public Quaternion RestRotation { get; private set; }
    public Vector3 RestScale { get; private set; }

    /// <summary>The effect plays, and whoever follows it may act.</summary>
    public bool IsRunning => Playing && _initPlay;

    /// <summary>Brings the progress up to date; modifiers may run before the timeline does.</summary>
    public float Refresh()
    {
        var length = Limit(Duration - Delay + Anticipation, Duration);

        // An effect without any length stays where it was.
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
