using Engine.Ui;

namespace Engine;

/// <summary>The active behaviours of a runtime, in one list for each frame callback.</summary>
internal sealed class BehaviourLists(Profiler profiler)
{
    private readonly CallbackList _updates = new(profiler, "Update");
    private readonly CallbackList _lateUpdates = new(profiler, "LateUpdate");
    private readonly CallbackList _fixedUpdates = new(profiler, "FixedUpdate");
    private List<Behaviour> _starting = [];
    private List<Behaviour> _startingNow = [];

    public void Add(Behaviour behaviour)
    {
        var traits = behaviour.Traits;
        if (traits.HasUpdate)
            _updates.Add(behaviour);
        if (traits.HasLateUpdate)
            _lateUpdates.Add(behaviour);
        if (traits.HasFixedUpdate)
            _fixedUpdates.Add(behaviour);
        if (!behaviour.HasStarted)
            _starting.Add(behaviour);
    }

    public void Remove(Behaviour behaviour)
    {
        var traits = behaviour.Traits;
        if (traits.HasUpdate)
            _updates.Remove(behaviour);
        if (traits.HasLateUpdate)
            _lateUpdates.Remove(behaviour);
        if (traits.HasFixedUpdate)
            _fixedUpdates.Remove(behaviour);
        if (!behaviour.HasStarted)
            _starting.Remove(behaviour);
    }

    /// <summary>
    /// Calls Start on behaviours that became active since the last call. Behaviours that a Start creates follow in the next call.
    /// </summary>
    public void RunStarts()
    {
        (_starting, _startingNow) = (_startingNow, _starting);
        StartThese();
    }

    /// <summary>Starts the elements of screens that appeared during the frame. Otherwise it would show them before their first LateUpdate places them.</summary>
    public void RunStartsOfElements()
    {
        // All others keep their order, and stay before those that an element creates as it starts.
        foreach (var behaviour in _starting)
        {
            if (IsElement(behaviour))
                _startingNow.Add(behaviour);
        }

        _starting.RemoveAll(IsElement);
        StartThese();
    }

    private static bool IsElement(Behaviour behaviour) => behaviour.Transform is RectTransform;

    private void StartThese()
    {
        foreach (var behaviour in _startingNow)
        {
            if (behaviour.HasStarted || !behaviour.IsActiveAndEnabled)
                continue;

            behaviour.HasStarted = true;
            using var measured = profiler.Measure(behaviour.GetType(), "Start");
            try
            {
                behaviour.InvokeStart();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }

        _startingNow.Clear();
    }

    public void RunUpdates() => _updates.Run(static behaviour => behaviour.InvokeUpdate());
    public void RunLateUpdates() => _lateUpdates.Run(static behaviour => behaviour.InvokeLateUpdate());
    public void RunFixedUpdates() => _fixedUpdates.Run(static behaviour => behaviour.InvokeFixedUpdate());
}
