/*
 * Sends icons from this object to a counter and raises events as they arrive. Play resets the
 * state and starts SpawnSteadily, while LateUpdate fires due bursts, reports the first and last
 * icon, and moves the pool. ParticleFlight.Spawn adds each icon to that pool and an icon removes
 * itself when destroyed, so an empty pool after the first hit counts as the last hit. OnHit
 * depends on closeness to the target, OnFirstHit and OnLastHit on the icons' life or the end of
 * the play.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>Lets icons burst out of a place, scatter, and fly to a counter.</summary>
public sealed partial class UITween_CurrenciesToTarget : UiBehaviour
{
    private readonly List<UITween_ParticleBehavior> _pool = [];
    private Routine _rateRoutine;

    /// <summary>How often each burst has fired in this play.</summary>
    private int[] _fired = [];

    private bool _firstHit;
    private bool _lastHit;

    [Field] public Sprite? Sprite { get; set; }
    [Field] public SceneObject? ParticleTemplate { get; set; }
    [Field] public ParticleFlight Flight { get; private set; } = new();

    /// <summary>Largest distance between the effect and a new icon, in canvas units.</summary>
    [Field] public Vector2 Range { get; set; }

    [Field] public float Delay { get; set; }
    [Field] public float Duration { get; set; } = 2;
    [Field] public bool Loop { get; set; }
    [Field] public bool PlayOnAwake { get; set; }

    /// <summary>Whether icons are shown above all other elements of the canvas.</summary>
    [Field] public bool ParentToCanvas { get; set; }

    /// <summary>Icons per second, over the duration of the effect.</summary>
    [Field] public MinMaxCurve Rate { get; set; }

    [Field] public MinMaxGradient StartColor { get; set; } = Color.White;
    [Field] public Vector2 Noise { get; set; }
    [Field] public MinMaxCurve NoiseOverLife { get; set; } = 1;
    [Field] public RectTransform? Target { get; set; }
    [Field] public List<Burst> Bursts { get; private set; } = [];

    [Field] public ObjectEvent OnFirstHit { get; private set; } = new();
    [Field] public ObjectEvent OnHit { get; private set; } = new();
    [Field] public ObjectEvent OnLastHit { get; private set; } = new();

    public bool IsPlaying { get; private set; }
    public float CurrentTime { get; private set; }
    public IReadOnlyList<UITween_ParticleBehavior> Pool => _pool;

    /// <summary>Restarts the effect. Icons of an earlier play stay in place until their life ends. Does nothing while the effect is hidden.</summary>
    public void Play()
    {
        if (!IsActiveAndEnabled)
            return;

        foreach (var particle in _pool)
            particle.LeavePool();

        _pool.Clear();
        (CurrentTime, IsPlaying, _firstHit, _lastHit) = (0, true, false, false);
        _fired = new int[Bursts.Count];
        _rateRoutine.Stop();
        _rateRoutine = StartRoutine(SpawnSteadily());
    }

    /// <summary>
    /// Destroys the icons still in the pool and raises no event itself, so a caller waiting for
    /// OnLastHit hears nothing from it.
    /// </summary>
    public void Stop()
    {
        (CurrentTime, IsPlaying) = (0, false);
        _rateRoutine.Stop();
        CleanAll();
    }

    public void UpdateBursts(int repeats)
    {
        for (var i = 0; i < Bursts.Count; i++)
            Bursts[i] = Bursts[i] with { RepeatCount = repeats };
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

        if (CurrentTime > Duration)
        {
            End();
            return;
        }

        SpawnBursts();
        TellHits();
        if (IsPlaying && CurrentTime > Delay)
            MoveAll();

        CurrentTime += Runtime.Current.Time.Delta;
    }

    /// <summary>Ends a play. Raises the events of the first and the last icon if none arrived in time, because callers wait for them.</summary>
    private void End()
    {
        // Read before Play or Stop: with Loop, Play clears both flags, and a hit already told
        // would be told twice. The events come after the restart so that a Play called by a
        // handler is not undone by Stop.
        var (first, last) = (!_firstHit, !_lastHit);
        if (Loop)
            Play();
        else
            Stop();

        if (first)
            OnFirstHit.Invoke();

        if (last)
            OnLastHit.Invoke();
    }

    private void TellHits()
    {
        if (!_firstHit && _pool.Exists(static particle => particle.NormalTimer >= 1))
        {
            _firstHit = true;
            OnFirstHit.Invoke();
        }

        if (_firstHit && !_lastHit && _pool.Count == 0)
        {
            _lastHit = true;
            OnLastHit.Invoke();
        }
    }

    private void MoveAll()
    {
        if (!Target.Exists())
            return;

        var (target, space, time) = (Target.Position, CanvasSpace.Of(this), Runtime.Current.Time.Now);
        // Counts by index because an OnHit handler may call Play or Stop, which empties the pool
        // during the loop.
        for (var i = 0; i < _pool.Count; i++)
        {
            var particle = _pool[i];
            // Maps noise from 0 to 1 onto -1 to 1: 0.75 gives 0.5, so a Noise of (20, 10) shakes
            // by (10, 5) where NoiseOverLife is 1. Pick sets the icons apart in the noise field.
            var shake = Noise * ((2 * Perlin.Noise(time, particle.Pick * 1000) - 1) * NoiseOverLife.Evaluate(particle.NormalTimer));
            // Move stays first in the condition, since an icon that has already hit must still be
            // moved until its life ends.
            if (!Flight.Move(particle, target, shake, space) || particle.HasHit)
                continue;

            particle.HasHit = true;
            OnHit.Invoke();
        }
    }

    private IEnumerator<Wait> SpawnSteadily()
    {
        // The rate sets the pause, so 4 waits 0.25 seconds. Once it is zero or less, the routine
        // ends until the next Play.
        while (Rate.Evaluate(CurrentTime) is > 0 and var rate)
        {
            if (CurrentTime > Delay)
                Spawn();

            yield return Wait.Seconds(1 / rate);
        }
    }

    private void SpawnBursts()
    {
        for (var i = 0; i < _fired.Length; i++)
        {
            var burst = Bursts[i];
            // Catches up after a long frame: with Time 0, Delay 0.5 and RepeatInterval 0.1, shots
            // are due at 0.5, 0.6 and 0.7, and a jump from 0.4 to 0.65 fires two at once.
            for (; _fired[i] < burst.RepeatCount && CurrentTime >= burst.Time + Delay + burst.RepeatInterval * _fired[i]; _fired[i]++)
            {
                // A fractional count rounds up: 1.2 spawns two icons.
                for (var left = burst.Count.Evaluate(CurrentTime / Duration); left > 0; left--)
                    Spawn();
            }
        }
    }

    private void Spawn()
    {
        var progress = CurrentTime / Duration;
        var particle = Flight.Spawn(this, ParticleTemplate, Sprite, Range, progress, CanvasSpace.Of(this).Unit, _pool);
        particle.Image.Color = StartColor.Evaluate(progress, particle.Pick);
        if (ParentToCanvas && GetComponentInParent<Canvas>() is { } canvas && canvas.Exists())
            particle.Transform.SetParent(canvas.Transform);
    }

    private void CleanAll()
    {
        // Goes backwards so that an icon removing itself from the pool in OnDestroy shifts none
        // still to come.
        for (var i = _pool.Count - 1; i >= 0; i--)
            _pool[i].SceneObject.Destroy();

        _pool.Clear();
    }
}
