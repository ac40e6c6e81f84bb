namespace Game.Platform.Pools;

/// <summary>The untyped interface of all pools.</summary>
public interface IObjectPool
{
    void Add(object instance);

    /// <summary>Removes the idle objects. Objects in use are not affected.</summary>
    void Clear();
}

/// <summary>Provides objects and takes them back for reuse.</summary>
public interface IObjectPool<T>
{
    T Get();
    void Add(T instance);
}
