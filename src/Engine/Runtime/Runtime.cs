namespace Engine;

/// <summary>One running program: owns everything that would otherwise be process-wide.</summary>
/// <remarks>Several runtimes can live in one process; whoever steps one makes it the thread's current one.</remarks>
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
            Loop.On(FramePhase.LateUpdate, Behaviours.RunLateUpdates);
            Loop.On(FramePhase.Destruction, Scenes.DestroyPending);
        }
    }

    /// <summary>The runtime that this thread is stepping.</summary>
    public static Runtime Current =>
        _current ?? throw new InvalidOperationException("No runtime is current on this thread.");

    public static bool HasCurrent => _current != null;

    /// <summary>The runtime that started this flow of work, also on other threads; none outside of any.</summary>
    public static Runtime? Ambient => _current ?? Flowing.Value;

    public RuntimeOptions Options { get; }
    public Time Time { get; }
    public FrameLoop Loop { get; }
    public Profiler Profiler { get; }
    public SceneManager Scenes { get; }
    public LogSink Log { get; } = new();

    /// <summary>For everything that needs no source of its own; put a seeded one here to repeat what happened.</summary>
    public RandomSource Random { get; set; } = new();
    internal BehaviourLists Behaviours { get; }

    /// <summary>The runtime's one instance of a service, made at its first use: components get an object that outlives scenes, assets are loaded by the name of their type.</summary>
    public T Get<T>() where T : class => _services.Get<T>();

    /// <summary>Puts a ready-made service in place, for instance a desktop implementation of an interface.</summary>
    public void Set<T>(T service) where T : class => _services.Set(service);

    /// <summary>Takes a service away that was there for a while only.</summary>
    public void Remove<T>() where T : class => _services.Remove<T>();

    /// <summary>All services that are there, in the order in which they came.</summary>
    public IReadOnlyList<object> Services => _services.All;

    /// <summary>Ends services, the last first; whoever needs one afterwards gets a new one.</summary>
    public void Remove(Func<object, bool> isOver) => _services.Remove(isOver);

    /// <summary>The service if it was made or put in place, or if a class provides the interface; else none.</summary>
    public T? Find<T>() where T : class => _services.Find<T>();

    /// <summary>Runs an action on the main thread at the start of the next frame; any thread may ask.</summary>
    public void Post(Action action) => _context.PostAction(action);

    /// <summary>Makes this runtime the thread's current one until the scope ends.</summary>
    public Scope Enter() => new(this);

    /// <summary>Runs one whole frame that took the given real seconds.</summary>
    public void Frame(double seconds)
    {
        using (Enter())
            Loop.Run(seconds);
    }

    /// <summary>Raised once every component knows that the program went to the background or ends: the time to save.</summary>
    public event Action? Leaving;

    /// <summary>True while the program is in the background.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>How many seconds the program was in the background before it came back last.</summary>
    public double SecondsAway { get; private set; }

    /// <summary>Tells every component that the program went to the background or came back.</summary>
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

    /// <summary>Tells every component of a time in the background that is over before anybody knew, for the machine slept.</summary>
    public void Awake(double secondsAway)
    {
        SetPaused(true);
        _leftAt -= secondsAway;
        SetPaused(false);
    }

    /// <summary>False while the player works with another window.</summary>
    public bool IsFocused { get; private set; } = true;

    /// <summary>Raised once every component knows of it.</summary>
    public event Action? FocusChanged;

    /// <summary>Tells every component that the window gained or lost the keyboard.</summary>
    public void SetFocused(bool focused)
    {
        IsFocused = focused;
        using (Enter())
        {
            Tell(behaviour => behaviour.InvokeFocus(focused));
            Guard.Raise(FocusChanged);
        }
    }

    /// <summary>Raised when the machine has hardly any memory left.</summary>
    public event Action? MemoryRanLow;

    public void TellOfLowMemory()
    {
        using (Enter())
            Guard.Raise(MemoryRanLow);
    }

    /// <summary>True once someone asked the program to end; its main loop then stops after the frame.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>Asks the program to end, after telling every component.</summary>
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

        // This thread may live on for long without another runtime.
        if (Flowing.Value == this)
            Flowing.Value = null;
    }

    /// <summary>Calls every component on an active object, also one that is disabled or has yet to start.</summary>
    private void Tell(Action<Behaviour> call)
    {
        foreach (var behaviour in Scenes.FindAll<Behaviour>())
        {
            if (behaviour.Exists())
                Guard.Raise(call, behaviour);
        }
    }

    /// <summary>The time during which a runtime is its thread's current one.</summary>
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

        // Each change allocates, so a thread that steps one runtime keeps it flowing between its frames.
        private static void Flow(Runtime runtime)
        {
            if (Flowing.Value != runtime)
                Flowing.Value = runtime;
        }
    }
}
