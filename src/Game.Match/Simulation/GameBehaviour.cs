namespace Game.Match.Simulation;

/// <summary>A component of a match that exists on one side only. It takes part in the ticks and frames whose observer it is.</summary>
/// <remarks>Put start logic into <see cref="StartCallback"/>: it runs once the component belongs to the loop.</remarks>
[Reusable]
public abstract partial class GameBehaviour : Behaviour
{
    /// <summary>The match random; none outside of a match.</summary>
    protected RandomSource _random = null!;

    private StartHandlers _startHandlers;

    protected static int Tick => GameCore.Tick;
    protected static int TickLerp => GameCore.TickLerp;
    protected static int Lerp => GameCore.Lerp;

    /// <summary>Runs a handler at the start, or now when that has been.</summary>
    public void AddStartHandler(Action<SceneObject>? handler) => _startHandlers.Add(handler, SceneObject);

    protected static int ToTicks(int milliseconds) => GameCore.ToTicks(milliseconds);
    protected static int ToMilliseconds(int ticks) => GameCore.ToMilliseconds(ticks);
    protected static int ToTicksFromSeconds(float seconds) => GameCore.ToTicksFromSeconds(seconds);

    protected virtual void StartCallback()
    {
    }

    protected virtual void AwakeCallback()
    {
    }

    protected override void Awake()
    {
        if (GameCore.Enabled)
            _random = GameCore.GameRandom;

        AwakeCallback();
    }

    protected override void Start()
    {
        _startHandlers.Begin();
        if (IsActiveAndEnabled)
            GameCore.AddObserver(this);

        StartCallback();
        _startHandlers.Run(SceneObject);
    }

    protected override void OnEnable()
    {
        if (_startHandlers.HasStarted)
            GameCore.AddObserver(this);
    }

    protected override void OnDisable()
    {
        if (_startHandlers.HasStarted)
            GameCore.RemoveObserver(this);
    }
}
