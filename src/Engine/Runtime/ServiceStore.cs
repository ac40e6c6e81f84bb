using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A service that receives its runtime before its first use.</summary>
public interface IRuntimeService
{
    void Attach(Runtime runtime);
}

/// <summary>Holds one instance of each service type for a runtime, in an array with a fixed index for each type.</summary>
internal sealed class ServiceStore(Runtime runtime) : IDisposable
{
    private static int _slots;

    private readonly List<object> _inOrder = [];

    /// <summary>Services that were disposed of and not removed yet.</summary>
    private readonly HashSet<object> _ended = new(ReferenceEqualityComparer.Instance);

    private Place[] _services = new Place[64];
    private bool _isOver;

    public IReadOnlyList<object> All => _inOrder;

    public T Get<T>() where T : class => Look<T>() ?? Make<T>();

    /// <summary>
    /// For an interface, creates the service if a class provides it: the caller can know neither that class nor whether other code has
    /// already created it.
    /// </summary>
    public T? Find<T>() where T : class => Look<T>() ?? (Slot<T>.IsInterface && CanMake && Classes.With<ServiceAttribute<T>>().Count > 0 ? Make<T>() : null);

    public void Set<T>(T service) where T : class
    {
        var slot = Slot<T>.Index;
        if (slot >= _services.Length)
            Array.Resize(ref _services, Math.Max(slot + 1, _services.Length * 2));

        _services[slot] = new Place(service, service as EngineObject);
        if (_inOrder.Contains(service))
            return;

        _inOrder.Add(service);
        if (service is Component component)
            FollowToItsEnd(component);

        if (service is IRuntimeService attached)
            attached.Attach(runtime);
    }

    public void Remove<T>() where T : class
    {
        if (Look<T>() is not { } service)
            return;

        _services[Slot<T>.Index] = default;
        _inOrder.Remove(service);
    }

    public void End(Func<object, bool> isOver)
    {
        var ending = _inOrder.Where(isOver).Reverse().ToArray();
        foreach (var service in ending)
        {
            if (_ended.Add(service) && service is IDisposable disposable)
                Guard.Run(disposable.Dispose);
        }
    }

    public void Remove(Func<object, bool> isOver)
    {
        End(isOver);

        // A service that another one requested during its Dispose was created anew, and is removed as well.
        Forget(isOver);
        _ended.RemoveWhere(service => isOver(service));
    }

    private void Forget(Func<object, bool> isOver)
    {
        _inOrder.RemoveAll(service => isOver(service));
        for (var i = 0; i < _services.Length; i++)
        {
            if (_services[i].Service is { } service && isOver(service))
                _services[i] = default;
        }
    }

    public void Dispose()
    {
        Remove(static _ => true);
        _isOver = true;
    }

    /// <summary>Whether the calling thread may create services; other threads only find existing ones.</summary>
    private bool CanMake => !_isOver && Runtime.HasCurrent && Runtime.Current == runtime;

    private T? Look<T>() where T : class
    {
        var slot = Slot<T>.Index;
        if (slot >= _services.Length)
            return null;

        // This is called extremely often, so it does not even read the service object.
        ref readonly var place = ref _services[slot];
        return place.Mortal is { IsDestroyed: true } ? null : Unsafe.As<T>(place.Service);
    }

    private T Make<T>() where T : class
    {
        var provider = ProviderOf<T>();
        var type = provider?.Class ?? typeof(T);
        var known = Known(type, provider != null) as T ?? Present<T>(type);
        if (known != null)
        {
            Set(known);
            return known;
        }

        if (type.IsAssignableTo(typeof(DataAsset)))
            throw new InvalidOperationException($"There is no asset \"{type.Name}\".");

        if (provider == null && (type.IsAbstract || type.GetConstructor(Type.EmptyTypes) == null))
            throw new InvalidOperationException($"Nobody provides {type}: mark a class with [Service<{type.Name}>], or put one in place.");

        var made = provider?.Create() ?? (T)type.GetConstructor(Type.EmptyTypes)!.Invoke(BindingFlags.DoNotWrapExceptions, null, null, null);
        Set(made);
        if (made is Component component)
        {
            var host = new SceneObject(type.Name);
            host.KeepAcrossScenes();
            host.AddComponent(component);
            FollowToItsEnd(component);
        }

        return made;
    }

    /// <summary>Removes a component together with its object. It would otherwise keep the whole scene in memory that it belonged to.</summary>
    private void FollowToItsEnd(Component component)
    {
        if (component.SceneObject.Exists())
            component.SceneObject.Ended += () => Forget(service => ReferenceEquals(service, component));
    }

    /// <summary>Finds a service that a scene or the content provides.</summary>
    private T? Present<T>(Type type) where T : class =>
        type.IsAssignableTo(typeof(Component)) ? runtime.Scenes.FindFirst<T>()
        : type.IsAssignableTo(typeof(DataAsset)) ? Get<AssetDatabase>().Load(type.Name, type) as T
        : null;

    private static ServiceAttribute<T>? ProviderOf<T>() where T : class
    {
        var providers = Classes.With<ServiceAttribute<T>>();
        var chosen = providers.Where(static provider => !provider.IsDefault).ToArray();
        return chosen.Length < 2
            ? chosen.FirstOrDefault() ?? providers.SingleOrDefault()
            : throw new InvalidOperationException($"{chosen[0].Class} and {chosen[1].Class} both provide {typeof(T)}.");
    }

    /// <summary>Finds an existing instance that was requested by another of its types, or that a test has set in its place.</summary>
    private object? Known(Type type, bool isProvided) =>
        Array.Find(_services, place => place.Service.Exists() && (place.Service.GetType() == type || (isProvided && type.IsInstanceOfType(place.Service)))).Service;

    /// <param name="Service">The instance for the type of this slot.</param>
    /// <param name="Mortal">The same instance if it is an engine object, which can be destroyed.</param>
    private readonly record struct Place(object? Service, EngineObject? Mortal);

    private static class Slot<T>
    {
        public static readonly int Index = Interlocked.Increment(ref _slots) - 1;
        public static readonly bool IsInterface = typeof(T).IsInterface;
    }
}
