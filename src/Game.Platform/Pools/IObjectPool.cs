namespace Game.Platform.Pools;

/// <summary>The untyped face of every pool.</summary>
public interface IObjectPool
{
    void Add(object instance);

    /// <summary>Lets go of the idle objects; those handed out are not touched.</summary>
    void Clear();
}

/// <summary>Hands out idle objects and takes them back.</summary>
public interface IObjectPool<T>
{
    T Get();
    void Add(T instance);
}
