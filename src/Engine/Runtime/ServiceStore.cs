namespace Engine;

/// <summary>A service that wants to know its runtime before its first use.</summary>
public interface IRuntimeService
{
    void Attach(Runtime runtime);
}

/// <summary>Keeps one instance a type for a runtime, found through a number a type.</summary>
internal sealed class ServiceStore(Runtime runtime) : IDisposable
{
    private static int _slots;

    private readonly List<object> _inOrder = [];
    private object?[] _services = new object?[64];

    public T Get<T>() where T : class, new()
    {
        var slot = Slot<T>.Index;
        if (slot < _services.Length && _services[slot] is { } service)
            return (T)service;

        var made = new T();
        Set(made);
        return made;
    }

    public T? Find<T>() where T : class
    {
        var slot = Slot<T>.Index;
        return slot < _services.Length ? (T?)_services[slot] : null;
    }

    public void Set<T>(T service) where T : class
    {
        var slot = Slot<T>.Index;
        if (slot >= _services.Length)
            Array.Resize(ref _services, Math.Max(slot + 1, _services.Length * 2));

        _services[slot] = service;
        if (_inOrder.Contains(service))
            return;

        _inOrder.Add(service);
        if (service is IRuntimeService attached)
            attached.Attach(runtime);
    }

    public void Dispose()
    {
        for (var i = _inOrder.Count - 1; i >= 0; i--)
        {
            if (_inOrder[i] is IDisposable ending)
                Guard.Run(ending.Dispose);
        }

        _inOrder.Clear();
        Array.Clear(_services);
    }

    private static class Slot<T>
    {
        public static readonly int Index = Interlocked.Increment(ref _slots) - 1;
    }
}
