using Engine.Network;
using Game.Match.Cheats;
using Game.Match.Input;

namespace Game.Match.Simulation;

/// <summary>Derives ticks from the network clock, and runs everything that belongs to a tick.</summary>
public sealed partial class GameLoop
{
    [Dependency] private partial NetworkSession Session { get; }
    [Dependency] private partial DebugOptionsCheats DebugOptionsCheats { get; }

    private const int Buckets = 6;
    private const int MostClientTicksPerFrame = 3;

    /// <summary>Most ticks that the loop makes up for. If it is further behind its clock, it skips the ticks between.</summary>
    private const int MostTicksToCatchUp = 10;

    private const float StartDelay = 0.025f;

    /// <summary>Seconds added to the time of the next tick, so that rounding cannot make it too early.</summary>
    private const double Tolerance = 0.0005;

    private readonly ObserverList<IGameFixedUpdateObserver>[] _fixedUpdateObservers = new ObserverList<IGameFixedUpdateObserver>[Buckets];
    private readonly ObserverList<IGameUpdateObserver> _updateObservers = new(static observer => observer.UpdateLoop(), nameof(IGameUpdateObserver.UpdateLoop));
    private readonly ExecutionOrder _executionOrder = new();
    private readonly GamePhysics _gamePhysics;
    private readonly GameInputProcessor _gameInputProcessor;
    private readonly GameInputProcessor _clientInputProcessor;
    private bool _started;
    private bool _wasLate;
    private int _ticksRun;

    public GameLoop(GamePhysics gamePhysics, GameInputProcessor gameInputProcessor, GameInputProcessor clientInputProcessor)
    {
        _gamePhysics = gamePhysics;
        _gameInputProcessor = gameInputProcessor;
        _clientInputProcessor = clientInputProcessor;
        for (var bucket = 0; bucket < Buckets; bucket++)
            _fixedUpdateObservers[bucket] = new ObserverList<IGameFixedUpdateObserver>(static observer => observer.FixedUpdateLoop(), nameof(IGameFixedUpdateObserver.FixedUpdateLoop));
    }

    /// <summary>The network time of tick 0, in seconds.</summary>
    public double StartTime { get; private set; }

    public int Tick { get; set; }

    /// <inheritdoc cref="GameCore.NextTick"/>
    public double? NextTick => _started ? Runtime.Current.Time.RealNow + StartTime + (Tick + 1.0) / GameConstants.TicksPerSecond + Tolerance - Session.Time : null;

    /// <summary>The tick whose interpolated state a client shows.</summary>
    public int TickLerp => Tick - Lerp;

    private float SecondsSinceStart => (float)(Session.Time - StartTime);

    /// <summary>Starts the loop on the server. Clients follow with <see cref="RefreshClientTick"/>.</summary>
    public void StartLoop()
    {
        if (_started)
            return;

        _started = true;
        StartTime = Session.Time + StartDelay;
    }

    /// <summary>Starts or corrects a client's loop by the start time that the server has sent.</summary>
    public void RefreshClientTick(double startTime)
    {
        _started = true;
        StartTime = startTime;
        SyncTick();
    }

    /// <summary>Jumps to the clock's tick when the loop is too far behind to catch up.</summary>
    public void SyncTick()
    {
        if (!_started)
            return;

        var expected = (int)(SecondsSinceStart * GameConstants.TicksPerSecond);
        if (Math.Abs((long)Tick - expected) > MostTicksToCatchUp)
            Tick = expected;
    }

    /// <summary>Runs the ticks that are due in this frame.</summary>
    public void FixedUpdate()
    {
        if (!_started)
            return;

        var last = Tick;
        SyncTick();
        var due = (int)(SecondsSinceStart * GameConstants.TicksPerSecond - Tick);
        var isLate = Tick > last;

        // If every frame takes too long, all ticks would be skipped and the match would stand still. So at least one runs.
        if (isLate && _wasLate)
            due = Math.Max(due, 1);

        _wasLate = isLate;
        if (!GameCore.IsServer)
            due = Math.Min(due, MostClientTicksPerFrame);

        while (due-- > 0 && RunTick())
        {
        }
    }

    /// <summary>Runs the updates of the frame, after its ticks.</summary>
    public void Update()
    {
        _clientInputProcessor.UpdateInputs(Tick);
        _updateObservers.Run(Runtime.Current.Time.Now, this);
    }

    public void AddObserver(IGameFixedUpdateObserver observer) => BucketOf(observer).Add(observer);

    public void RemoveObserver(IGameFixedUpdateObserver observer) => BucketOf(observer).Remove(observer);

    public void AddObserver(IGameUpdateObserver observer) => _updateObservers.Add(observer);

    public void RemoveObserver(IGameUpdateObserver observer) => _updateObservers.Remove(observer);

    /// <inheritdoc cref="GameCore.Rest"/>
    public void Rest(IGameFixedUpdateObserver observer, int ticks) => BucketOf(observer).Rest(observer, (double)_ticksRun + ticks);

    /// <inheritdoc cref="GameCore.RestUntil"/>
    public void RestUntil(IGameUpdateObserver observer, double time) => _updateObservers.Rest(observer, time);

    /// <inheritdoc cref="GameCore.Wake"/>
    public void Wake(IGameFixedUpdateObserver observer) => BucketOf(observer).Wake(observer);

    /// <inheritdoc cref="GameCore.Wake"/>
    public void Wake(IGameUpdateObserver observer) => _updateObservers.Wake(observer);

    /// <summary>The number of the bucket in which a class's ticks run, from 0.</summary>
    public int GetFixedUpdatePriority(Type type) => _executionOrder.BucketOf(type);

    public void Clear()
    {
        _gameInputProcessor.Clear();
        _clientInputProcessor.Clear();
        _updateObservers.Clear();
        foreach (var observers in _fixedUpdateObservers)
            observers.Clear();
    }

    /// <summary>Runs a tick; false when the match ended in it.</summary>
    private bool RunTick()
    {
        Tick++;
        _ticksRun++;
        foreach (var observers in _fixedUpdateObservers)
        {
            if (!observers.Run(_ticksRun, this))
                return false;
        }

        _gameInputProcessor.UpdateInputs(Tick);
        if (!GameCore.Runs(this))
            return false;

        _gamePhysics.UpdatePhysics(Tick);
        return GameCore.Runs(this);
    }

    private ObserverList<IGameFixedUpdateObserver> BucketOf(IGameFixedUpdateObserver observer) =>
        _fixedUpdateObservers[_executionOrder.BucketOf(observer.GetType())];
}
