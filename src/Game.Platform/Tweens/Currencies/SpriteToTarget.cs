/*
 * Flies one picture to a target and reports its arrival. Play replaces any earlier picture with
 * one from ParticleFlight.Spawn, and LateUpdate moves it each frame once Delay has passed. The
 * picture ages and destroys itself, so a vanished picture ends the play just as an exceeded
 * Duration does, and Loop then starts the next one.
 */
using System.Numerics;
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>Lets a single picture fly to a target, such as a star to the star counter.</summary>
public sealed partial class SpriteToTarget : UiBehaviour
{
    private readonly List<UITween_ParticleBehavior> _pool = [];
    private UITween_ParticleBehavior? _particle;

    [Field] public Sprite? Sprite { get; set; }
    [Field] public ParticleFlight Flight { get; private set; } = new();
    [Field] public RectTransform? Target { get; set; }
    [Field] public float Delay { get; set; }
    [Field] public float Duration { get; set; } = 2;
    [Field] public bool Loop { get; set; }
    [Field] public bool PlayOnAwake { get; set; }

    /// <summary>Raised once for each flight: when the picture arrives, at the latest at the end of its life.</summary>
    [Field] public ObjectEvent OnHit { get; private set; } = new();

    public bool IsPlaying { get; private set; }
    public float CurrentTime { get; private set; }

    [Handler]
    public void Play()
    {
        Stop();
        _particle = Flight.Spawn(this, null, Sprite, Vector2.Zero, 0, CanvasSpace.Of(this).Unit, _pool);
        IsPlaying = true;
    }

    [Handler]
    public void Stop()
    {
        (CurrentTime, IsPlaying) = (0, false);
        if (_particle.Exists())
            _particle.SceneObject.Destroy();

        _particle = null;
    }

    protected override void Start()
    {
        if (PlayOnAwake && !IsPlaying)
            Play();
    }

    protected override void OnDisable() => Stop();

    protected override void LateUpdate()
    {
        if (!IsPlaying)
            return;

        if (CurrentTime > Duration || !_particle.Exists())
        {
            if (Loop)
                Play();
            else
                Stop();

            return;
        }

        var hasArrived = CurrentTime > Delay && Target.Exists() && Flight.Move(_particle, Target.Position, Vector2.Zero, CanvasSpace.Of(this));
        CurrentTime += Runtime.Current.Time.Delta;
        // The end of the picture's life counts as a hit even without a target. The picture
        // destroys itself only in its next Update, so this frame still sees NormalTimer at 1 or
        // more.
        if (_particle.HasHit || !(hasArrived || _particle.NormalTimer >= 1))
            return;

        // Marked before the event because a handler may call Play or Stop, which replaces or
        // clears _particle.
        _particle.HasHit = true;
        OnHit.Invoke();
    }
}
