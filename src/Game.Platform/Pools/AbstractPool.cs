namespace Game.Platform.Pools;

/// <summary>A pool that works as a stack: the object that was returned last is reused first.</summary>
public abstract class AbstractPool<T> : IObjectPool<T>, IObjectPool where T : class
{
    protected Stack<T> Objects { get; } = new();

    void IObjectPool.Add(object instance) => Add((T)instance);

    /// <summary>Returns an idle object, or a new one if there is none.</summary>
    public virtual T Get()
    {
        // An idle engine object may have been destroyed with its scene.
        while (Objects.TryPop(out var idle))
        {
            if (idle.Exists())
                return idle;
        }

        Allocate(1);
        return Objects.Pop();
    }

    public virtual void Add(T instance) => Objects.Push(instance);

    /// <summary>Creates idle objects. Each passes through <see cref="Add(T)"/>, like a returned one.</summary>
    public abstract void Allocate(int count);

    public virtual void Clear() => Objects.Clear();
}
