namespace Engine.Animation;

/// <summary>Plays a timeline on objects of its scene.</summary>
public sealed partial class TimelineDirector : AnimatedComponent
{
    [Field] private Timeline? _timeline;
    [Field] private bool _playOnAwake = true;

    /// <summary>The time in seconds at which the timeline starts.</summary>
    [Field] public float InitialTime { get; set; }
    [Field] public TimelineWrap Wrap { get; set; }
    [Field] private Clock _clock;
    [Field] private Dictionary<string, EngineObject?> _bindings = [];
    [Field] private Dictionary<string, EngineObject?> _references = [];

    private readonly List<TimelineTrack> _tracks = [];
    private float _time;
    private double _clockBefore;

    public event Action<TimelineDirector>? Played;
    public event Action<TimelineDirector>? Paused;
    public event Action<TimelineDirector>? Stopped;

    public Timeline? Timeline
    {
        get => _timeline;
        set
        {
            if (_timeline == value)
                return;

            Stop();
            _timeline = value;
            MoveTo(InitialTime);
        }
    }

    public PlayState State { get; private set; }

    /// <summary>The present time in seconds. Setting it skips everything between the old and the new time.</summary>
    public float Time
    {
        get => _time;
        set => MoveTo(Math.Clamp(value, 0, Duration));
    }

    public float Duration => _timeline.Exists() ? _timeline.Duration : 0;

    private protected override AnimationStage Stage => AnimationStage.Timelines;

    /// <summary>Sets the object on which the track with this name works.</summary>
    public void Bind(string track, EngineObject? target) => _bindings[track] = target;

    /// <summary>The object that clips refer to by a name, or its component of the wanted type.</summary>
    public T? Resolve<T>(string name) where T : class => As<T>(_references.GetValueOrDefault(name));

    /// <summary>Plays from the present time.</summary>
    [Handler]
    public void Play()
    {
        if (!_timeline.Exists() || State == PlayState.Playing)
            return;

        Prepare();
        _clockBefore = Runtime.Current.Time.On(_clock);
        State = PlayState.Playing;
        Guard.Raise(Played, this);
    }

    /// <summary>Plays another timeline from its beginning.</summary>
    public void Play(Timeline timeline)
    {
        Stop();
        Timeline = timeline;
        Play();
    }

    [Handler]
    public void Pause()
    {
        if (State != PlayState.Playing)
            return;

        State = PlayState.Paused;
        Guard.Raise(Paused, this);
    }

    [Handler]
    public void Resume()
    {
        if (State == PlayState.Paused)
            Play();
    }

    /// <summary>Ends all effects of the timeline and goes back to the beginning.</summary>
    [Handler]
    public void Stop()
    {
        var wasStopped = State == PlayState.Stopped;
        State = PlayState.Stopped;
        MoveTo(InitialTime);
        Release();
        if (!wasStopped)
            Guard.Raise(Stopped, this);
    }

    /// <summary>Applies the present time at once, also while the timeline is paused.</summary>
    public void Evaluate()
    {
        if (!_timeline.Exists())
            return;

        Prepare();
        Show(_time);
    }

    /// <summary>The bound object as the type on which the track works.</summary>
    public static T? As<T>(EngineObject? target) where T : class
    {
        if (target is T fitting && target.Exists())
            return fitting;

        var sceneObject = ObjectOf(target);
        return sceneObject.Exists() ? sceneObject.GetComponent<T>() : null;
    }

    /// <summary>The bound scene object, or the scene object of the bound component.</summary>
    internal static SceneObject? ObjectOf(EngineObject? target) => !target.Exists() ? null : target switch
    {
        SceneObject sceneObject => sceneObject,
        Component component => component.SceneObject,
        _ => null,
    };

    protected override void OnEnable()
    {
        MoveTo(InitialTime);
        if (_playOnAwake)
            Play();
    }

    protected override void OnDisable() => Stop();

    private protected override void Animate(float seconds)
    {
        var now = Runtime.Current.Time.On(_clock);
        var passed = (float)(now - _clockBefore);
        _clockBefore = now;
        if (State != PlayState.Playing)
            return;

        var (next, duration) = (_time + passed, Duration);
        _time = MathF.Min(next, duration);
        CallSignals();
        if (next >= duration && duration > 0 && Wrap == TimelineWrap.Loop && State == PlayState.Playing)
        {
            MoveTo(next % duration, from: 0);
            CallSignals();
        }

        // A signal may have stopped the timeline.
        if (State != PlayState.Playing)
            return;

        Show(_time);
        if (_time >= duration && Wrap == TimelineWrap.Stop)
            Stop();
    }
}
