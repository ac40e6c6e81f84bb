namespace Game.Match.Status;

/// <summary>Lets what one player's statuses left behind serve his next ones, so that they cost no memory.</summary>
/// <remarks>A status may end while its player's others are gone through; what it leaves is free with the next tick.</remarks>
internal sealed class StatusReserve
{
    private readonly List<BehaviourInstance> _ended = [];
    private readonly List<(int BehaviourKey, BehaviourStack Stack)> _left = [];
    private readonly Stack<BehaviourInstance> _instances = [];
    private readonly Dictionary<Type, Stack<StatusData>> _data = [];
    private readonly Dictionary<int, BehaviourStack> _stacks = [];

    /// <summary>The former stack of a status, empty.</summary>
    public BehaviourStack? FindStack(int behaviourKey) => _stacks.Remove(behaviourKey, out var stack) ? stack : null;

    public BehaviourInstance TakeInstance() => _instances.TryPop(out var instance) ? instance : new BehaviourInstance();

    /// <summary>The data of a former application, which still has its values; only kept for types that are asked for.</summary>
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

    /// <summary>Nobody goes through statuses now.</summary>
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
