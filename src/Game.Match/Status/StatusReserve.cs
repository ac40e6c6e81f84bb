namespace Game.Match.Status;

/// <summary>Reuses the objects of a player's ended statuses for new ones, so that they allocate no memory.</summary>
/// <remarks>A status may end while the player's statuses are being enumerated, so its objects are only free in the next tick.</remarks>
internal sealed class StatusReserve
{
    private readonly List<BehaviourInstance> _ended = [];
    private readonly List<(int BehaviourKey, BehaviourStack Stack)> _left = [];
    private readonly Stack<BehaviourInstance> _instances = [];
    private readonly Dictionary<Type, Stack<StatusData>> _data = [];
    private readonly Dictionary<int, BehaviourStack> _stacks = [];

    /// <summary>Finds the empty stack of a former status; null for none.</summary>
    public BehaviourStack? FindStack(int behaviourKey) => _stacks.Remove(behaviourKey, out var stack) ? stack : null;

    public BehaviourInstance TakeInstance() => _instances.TryPop(out var instance) ? instance : new BehaviourInstance();

    /// <summary>
    /// Finds the data of a former application, which still has its old values. Data is only kept for types that were requested before.
    /// </summary>
    public T? FindData<T>() where T : StatusData
    {
        if (!_data.TryGetValue(typeof(T), out var ofType))
            _data[typeof(T)] = ofType = [];

        return ofType.TryPop(out var data) ? (T)data : null;
    }

    public void Leave(int behaviourKey, BehaviourStack stack) => _left.Add((behaviourKey, stack));

    public void Leave(BehaviourInstance instance)
    {
        if (instance.HasEnded)
            return;

        instance.HasEnded = true;
        _ended.Add(instance);
    }

    /// <summary>Frees the objects of ended statuses. Must not be called while statuses are enumerated.</summary>
    public void StartTick()
    {
        foreach (var (behaviourKey, stack) in _left)
        {
            stack.Clear();
            _stacks[behaviourKey] = stack;
        }

        foreach (var instance in _ended)
        {
            if (instance.Data is { } data && _data.TryGetValue(data.GetType(), out var ofType))
                ofType.Push(data);

            instance.StartOver();
            if (!instance.IsHeld)
                _instances.Push(instance);
        }

        _left.Clear();
        _ended.Clear();
    }

    public void Clear()
    {
        _left.Clear();
        _ended.Clear();
    }
}
