namespace Engine;

/// <summary>One running program: owns all state that would otherwise be static.</summary>
/// <remarks>Several runtimes can exist in one process. The thread that steps a runtime makes it its current one.</remarks>
public sealed class Runtime : IDisposable
{
    [ThreadStatic] private static Runtime? _current;
    private static readonly AsyncLocal<Runtime?> Flowing = new();

    private readonly ServiceStore _services;
    private readonly MainThreadContext _context;
    private double _leftAt;
    private bool _isDisposed;

    public Runtime(RuntimeOptions? options = null)
    {
        Options = options ?? new RuntimeOptions();
        _services = new ServiceStore(this);
        _context = new MainThreadContext(this);
        Time = new Time(this);
        Profiler = new Profiler(this);
        Loop = new FrameLoop(this);
        Behaviours = new BehaviourLists(Profiler);
        using (Enter())
        {
            Scenes = new SceneManager();
            Loop.On(FramePhase.Messages, _context.RunPosted);
            Loop.On(FramePhase.Update, Behaviours.RunStarts, order: -1000);
            Loop.On(FramePhase.Update, Behaviours.RunUpdates);
            Loop.On(FramePhase.Routines, _context.RunContinuations, order: 100);
            Loop.On(FramePhase.LateUpdate, Behaviours.RunStartsOfElements, order: -1000);
            Loop.On(FramePhase.LateUpdate, Behaviours.RunLateUpdates);
            Loop.On(FramePhase.Destruction, Scenes.DestroyPending);
        }
    }

    /// <summary>The runtime that this thread is stepping.</summary>
    public static Runtime Current =>
        _current ?? throw new InvalidOperationException("No runtime is current on this thread.");

    public static bool HasCurrent => _current != null;

    /// <summary>The runtime in which the calling code was started, on any thread; null outside of any runtime.</summary>
    public static Runtime? Ambient => _current ?? Flowing.Value;

    public RuntimeOptions Options { get; }
    public Time Time { get; }
    public FrameLoop Loop { get; }
    public Profiler Profiler { get; }
    public SceneManager Scenes { get; }
    public LogSink Log { get; } = new();

    /// <summary>Random numbers for code without a source of its own; set a seeded source to make a run repeatable.</summary>
    public RandomSource Random { get; set; } = new();
    internal BehaviourLists Behaviours { get; }

    /// <summary>
    /// The runtime's instance of a service, created at its first use. Components get an object that persists between scenes; assets are
    /// loaded by the name of their type.
    /// </summary>
    public T Get<T>() where T : class => _services.Get<T>();

    /// <summary>Sets the instance of a service, for example a desktop implementation of an interface.</summary>
    public void Set<T>(T service) where T : class => _services.Set(service);

    /// <summary>Removes a service that was only set temporarily.</summary>
    public void Remove<T>() where T : class => _services.Remove<T>();

    /// <summary>All existing services, in the order of their creation.</summary>
    public IReadOnlyList<object> Services => _services.All;

    /// <summary>Disposes of services, the latest first. Until they are removed, code that has not ended yet can still read them.</summary>
    public void End(Func<object, bool> isOver) => _services.End(isOver);

    /// <summary>Removes services, and disposes of those that have not ended yet. Code that needs one afterwards gets a new instance.</summary>
    public void Remove(Func<object, bool> isOver) => _services.Remove(isOver);

    /// <summary>The service if it exists, or if a class provides the interface; otherwise null.</summary>
    public T? Find<T>() where T : class => _services.Find<T>();

    /// <summary>Runs an action on the main thread at the start of the next frame. Callable from any thread.</summary>
    public void Post(Action action) => _context.PostAction(action);

    /// <summary>Makes this runtime the thread's current one until the scope ends.</summary>
    public Scope Enter() => new(this);

    /// <summary>Runs one frame for the given real seconds.</summary>
    public void Frame(double seconds)
    {
        using (Enter())
            Loop.Run(seconds);
    }

    /// <summary>Raised when the program goes to the background or ends, after all components were notified: the time to save.</summary>
    public event Action? Leaving;

    /// <summary>True while the program is in the background.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>Seconds that the program last spent in the background.</summary>
    public double SecondsAway { get; private set; }

    /// <summary>Notifies every component that the program went to the background or came back.</summary>
    public void SetPaused(bool paused)
    {
        IsPaused = paused;
        if (paused)
            _leftAt = Options.RealClock.SecondsSinceBoot;
        else
            SecondsAway = Options.RealClock.SecondsSinceBoot - _leftAt;

        using (Enter())
        {
            Tell(behaviour => behaviour.InvokePause(paused));
            if (paused)
                Guard.Raise(Leaving);
        }
    }

    /// <summary>Notifies every component of a pause that is already over, because the machine was suspended.</summary>
    public void Awake(double secondsAway)
    {
        SetPaused(true);
        _leftAt -= secondsAway;
        SetPaused(false);
    }

    /// <summary>False while another window has the focus.</summary>
    public bool IsFocused { get; private set; } = true;

    /// <summary>Raised after all components were notified of a change of <see cref="IsFocused"/>.</summary>
    public event Action? FocusChanged;

    /// <summary>Notifies every component that the window gained or lost the focus.</summary>
    public void SetFocused(bool focused)
    {
        IsFocused = focused;
        using (Enter())
        {
            Tell(behaviour => behaviour.InvokeFocus(focused));
            Guard.Raise(FocusChanged);
        }
    }

    /// <summary>Raised when the machine has almost no memory left.</summary>
    public event Action? MemoryRanLow;

    public void TellOfLowMemory()
    {
        using (Enter())
            Guard.Raise(MemoryRanLow);
    }

    /// <summary>True after <see cref="Quit"/> was called; the main loop then stops after the frame.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>Notifies every component, and ends the program after this frame.</summary>
    public void Quit()
    {
        if (IsQuitting)
            return;

        IsQuitting = true;
        using (Enter())
        {
            Tell(static behaviour => behaviour.InvokeQuit());
            Guard.Raise(Leaving);
        }
    }

    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        using (Enter())
        {
            Scenes.DestroyEverything();
            _services.Dispose();
        }

        Profiler.Stop().Wait();

        // The thread may continue without a runtime, and must not keep this one in memory.
        if (Flowing.Value == this)
            Flowing.Value = null;
    }

    /// <summary>Calls every component on an active object, including disabled ones and those whose Start has not run yet.</summary>
    private void Tell(Action<Behaviour> call)
    {
        foreach (var behaviour in Scenes.FindAll<Behaviour>())
        {
            if (behaviour.Exists())
                Guard.Raise(call, behaviour);
        }
    }

    /// <summary>Makes a runtime the thread's current one until it is disposed of.</summary>
    public readonly struct Scope : IDisposable
    {
        private readonly Runtime? _before;
        private readonly SynchronizationContext? _contextBefore;

        internal Scope(Runtime runtime)
        {
            _before = _current;
            _contextBefore = SynchronizationContext.Current;
            if (_before == runtime)
                return;

            _current = runtime;
            Flow(runtime);
            SynchronizationContext.SetSynchronizationContext(runtime._context);
        }

        public void Dispose()
        {
            if (_before == _current)
                return;

            _current = _before;
            if (_before != null)
                Flow(_before);

            SynchronizationContext.SetSynchronizationContext(_contextBefore);
        }

        // Each change of the async-local value allocates, so it stays set between the frames of a thread that steps one runtime.
        private static void Flow(Runtime runtime)
        {
            if (Flowing.Value != runtime)
                Flowing.Value = runtime;
        }
    }
}
