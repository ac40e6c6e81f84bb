namespace Game.Platform.Tweens;

/// <summary>Plays an effect over time, with its own delay, loop and random choice.</summary>
public sealed partial class UITween_Action
{
    private RandomPick _pick;

    [Field] public string Name { get; set; } = "";
    [Field] public float Delay { get; set; }
    [Field] public float Duration { get; set; }
    [Field] public float TimeScale { get; set; } = 1;
    [Field] public bool Loop { get; set; }

    /// <summary>Whether the element returns to the start at the end.</summary>
    [Field] public bool Reset { get; set; }

    /// <summary>Whether the effect plays backwards.</summary>
    [Field] public bool Revert { get; set; }

    [Field] public UITween_Effect? Effect { get; set; }

    /// <summary>Whether each start takes the element's present pose as its rest pose.</summary>
    [Field] public bool NewRestTransform { get; set; }

    /// <summary>Whether only the first start takes the element's present pose as its rest pose.</summary>
    [Field] public bool NewRestOnFirstPlay { get; set; }

    [Field] public Transform? TargetTransform { get; set; }
    [Field] public ObjectEvent OnStart { get; set; } = new();
    [Field] public ObjectEvent OnDelay { get; set; } = new();
    [Field] public ObjectEvent OnStop { get; set; } = new();
    [Field] public ObjectEvent OnClipFinish { get; set; } = new();

    /// <summary>Seconds since the start of the current pass.</summary>
    public float Time { get; private set; }

    public float DelayTime { get; private set; }

    /// <summary>Progress of the current pass. At 1 or more, the pass is over.</summary>
    public float ActionTime { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Whether the delay is over.</summary>
    public bool Delayed { get; private set; }

    public int Seed { get; private set; }

    public void Play() => Start(unchecked((Name.Length + 10) * Frame));

    /// <summary>Plays with a random choice by a seed. Without one, the choice depends on the name only.</summary>
    public void Play(int seed) => Start(unchecked((seed + 10) * Frame));

    public void NewSeed(int variation) => Seed = unchecked(variation * Frame);

    public void SetDelay()
    {
        (Delayed, DelayTime) = (Delay == 0, 0);
        if (Delayed)
            OnDelay.Invoke();
    }

    /// <summary>Advances by a frame.</summary>
    public void Update()
    {
        if (!IsPlaying)
            return;

        var passed = Runtime.Current.Time.Delta * TimeScale;
        if (!Delayed)
        {
            DelayTime += passed;
            if (DelayTime > Delay)
            {
                Delayed = true;
                OnDelay.Invoke();
            }
        }
        else
        {
            Time += passed;
            ActionTime = Time / Duration;
        }

        if (ActionTime < 1)
            return;

        if (Loop)
            Time = 0;
        else
            IsPlaying = false;

        if (Reset)
            (Time, ActionTime) = (0, 0);

        OnClipFinish.Invoke();
    }

    public void Stop()
    {
        (IsPlaying, Time) = (false, 0);
        if (Reset)
            SetDelay();

        OnStop.Invoke();
    }

    public void Pause() => IsPlaying = false;

    /// <summary>The position at which all curves are read, from 0 to 1.</summary>
    public float GetActionTime() => Revert ? 1 - ActionTime : ActionTime;

    /// <summary>A random number from 0 to 1: the position between the lower and the upper curves, the same for all channels of a play.</summary>
    /// <remarks>It comes from a separate generator, because screens must not change the random numbers of a match.</remarks>
    public float GetNormalizedRandom() => _pick.Of(Seed);

    internal void MoveTo(float progress) => ActionTime = progress;

    private static int Frame => unchecked((int)Runtime.Current.Time.FrameCount);

    private void Start(int seed)
    {
        (Time, Seed, IsPlaying) = (0, seed, true);
        if (ActionTime >= 1)
            ActionTime = 0;

        SetDelay();
        OnStart.Invoke();
    }
}

/// <summary>Caches the random number of a seed, because every channel reads it in every frame.</summary>
internal struct RandomPick
{
    private int _seed;
    private float? _value;

    public float Of(int seed)
    {
        if (_value is { } known && _seed == seed)
            return known;

        var value = new RandomSource(seed).Between(0f, 1f);
        (_seed, _value) = (seed, value);
        return value;
    }
}
