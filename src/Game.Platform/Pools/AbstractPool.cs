namespace Game.Platform.Pools;

/// <summary>A stack of idle objects; the last one returned is the first handed out.</summary>
public abstract class AbstractPool<T> : IObjectPool<T>, IObjectPool where T : class
{
    protected Stack<T> Objects { get; } = new();

    void IObjectPool.Add(object instance) => Add((T)instance);

    /// <summary>Hands out an idle object, or a new one when there is none.</summary>
    public virtual T Get()
    {
        // A parked engine object may have gone with its scene.
        while (Objects.TryPop(out var idle))
        {
            if (idle.Exists())
                return idle;
        }

        Allocate(1);
        return Objects.Pop();
    }

    public virtual void Add(T instance) => Objects.Push(instance);

    /// <summary>Creates idle objects; each goes through <see cref="Add(T)"/> like a returned one.</summary>
    public abstract void Allocate(int count);

    public virtual void Clear() => Objects.Clear();
}
