namespace Game.Match.Simulation;

/// <summary>Refers to a networked component that may come, start and be replaced later.</summary>
public class NetworkBehaviourHolder<T> where T : GameNetworkBehaviour
{
    private T? _behaviour;
    private Action? _setHandlers;
    private Action? _startHandlers;

    public T? Behaviour
    {
        get => _behaviour;
        set
        {
            if (ReferenceEquals(_behaviour, value))
                return;

            IsStarted = false;
            _behaviour = value;
            OnBehaviourSet();
            _setHandlers?.Invoke();
            if (value.Exists())
                value.AddStartHandler(_ => StartBehaviour(value));
        }
    }

    public bool IsStarted { get; private set; }

    /// <summary>The held component belongs to the local player.</summary>
    public bool IsLocal => _behaviour.Exists() && _behaviour.IsLocalPlayer;

    protected static int Tick => GameCore.Tick;

    /// <summary>Runs a handler whenever another component is held.</summary>
    public void AddSetHandler(Action? handler) => _setHandlers += handler;

    public void RemoveSetHandler(Action? handler) => _setHandlers -= handler;

    /// <summary>Runs a handler whenever a held component starts, and now when the present one has.</summary>
    public void AddStartHandler(Action? handler)
    {
        _startHandlers += handler;
        if (IsStarted)
            handler?.Invoke();
    }

    public void RemoveStartHandler(Action? handler) => _startHandlers -= handler;

    protected void RedoStartCallbacks() => _startHandlers?.Invoke();

    protected virtual void OnBehaviourSet()
    {
    }

    protected virtual void OnBehaviourStart()
    {
    }

    private void StartBehaviour(T started)
    {
        // A component that was replaced before it started is no longer ours.
        if (!ReferenceEquals(_behaviour, started))
            return;

        IsStarted = true;
        OnBehaviourStart();
        _startHandlers?.Invoke();
    }
}
