namespace Game.Match.Simulation;

/// <summary>Holds a networked component that may be created, started and replaced later.</summary>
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

    /// <summary>Whether the held component belongs to the local player.</summary>
    public bool IsLocal => _behaviour.Exists() && _behaviour.IsLocalPlayer;

    protected static int Tick => GameCore.Tick;

    /// <summary>Calls a handler whenever the held component changes.</summary>
    public void AddSetHandler(Action? handler) => _setHandlers += handler;

    public void RemoveSetHandler(Action? handler) => _setHandlers -= handler;

    /// <summary>Calls a handler whenever a held component starts, and at once if the present one has started.</summary>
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
        // Ignored, if the component was replaced before it started.
        if (!ReferenceEquals(_behaviour, started))
            return;

        IsStarted = true;
        OnBehaviourStart();
        Guard.Raise(_startHandlers);
    }
}
