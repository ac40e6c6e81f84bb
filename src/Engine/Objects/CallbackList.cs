namespace Engine;

/// <summary>Calls one callback of all behaviours, in the order in which they became active. The list may change during a run.</summary>
/// <remarks>Behaviours added during a run are called from the next run on; removed ones are not called any more.</remarks>
/// <param name="profiler">Measures the calls.</param>
/// <param name="name">The callback's name in the profiler.</param>
internal sealed class CallbackList(Profiler profiler, string name)
{
    private readonly List<Behaviour?> _items = [];
    private readonly Dictionary<Behaviour, int> _places = new(ReferenceEqualityComparer.Instance);
    private int _holes;
    private int _running;

    public void Add(Behaviour behaviour)
    {
        _places[behaviour] = _items.Count;
        _items.Add(behaviour);
    }

    public void Remove(Behaviour behaviour)
    {
        if (!_places.Remove(behaviour, out var place))
            return;

        _items[place] = null;
        _holes++;
    }

    public void Run(Action<Behaviour> call)
    {
        if (_running == 0 && _holes > 32 && _holes > _items.Count / 4)
            Compact();

        _running++;
        var count = _items.Count;
        for (var i = 0; i < count; i++)
        {
            if (_items[i] is not { } behaviour || !behaviour.HasStarted)
                continue;

            try
            {
                if (profiler.IsRecording)
                    profiler.Call(call, behaviour, name);
                else
                    call(behaviour);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }

        _running--;
    }

    private void Compact()
    {
        _items.RemoveAll(static item => item is null);
        _holes = 0;
        for (var i = 0; i < _items.Count; i++)
            _places[_items[i]!] = i;
    }
}
