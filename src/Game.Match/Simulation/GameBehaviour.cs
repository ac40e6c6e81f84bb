namespace Game.Match.Simulation;

/// <summary>A component of a match without network state. It runs in the ticks and frames whose observer interfaces it implements.</summary>
/// <remarks>Start logic belongs into <see cref="StartCallback"/>, which runs once the component is registered with the game loop.</remarks>
[Reusable]
public abstract partial class GameBehaviour : Behaviour
{
    /// <summary>The match's random source; null outside of a match.</summary>
    protected RandomSource _random = null!;

    private StartHandlers _startHandlers;

    protected static int Tick => GameCore.Tick;
    protected static int TickLerp => GameCore.TickLerp;
    protected static int Lerp => GameCore.Lerp;

    /// <summary>Calls a handler when the component starts, or at once if it has started.</summary>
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
