using Game.Account;
using Game.Account.Configuration;
using Game.Platform.Clock;
using Google.Protobuf;

namespace Game.Metagame;

/// <summary>The common interface of all caches.</summary>
public interface IMetagameCache
{
    /// <summary>The type of message that the cache contains.</summary>
    internal Type Message { get; }

    /// <summary>Registers the cache as the one that dependencies get.</summary>
    internal void Serve(Runtime runtime);
}

/// <summary>The client's copy of one section of the account.</summary>
/// <remarks>
/// <see cref="BindAttribute">[Bind]</see> properties that read a cache, directly or through a rule, update when it changes.
/// For data beside its message, a cache calls <see cref="Changes.Read()"/> when the data is read, and <see cref="NotifyObservers"/> when it changes.
/// </remarks>
public abstract class MetagameCache<TCache, TData> : IMetagameCache where TCache : MetagameCache<TCache, TData> where TData : class, IMessage<TData>, new()
{
    private readonly Section<TData> _section;
    private Action<TCache>? _cacheChanged;

    protected MetagameCache(MetagameCacheCollection caches)
    {
        Caches = caches;
        caches.Add(this);
        _section = caches.Account.Get<TData>();
        _section.Reading += Changes.Read;
        _section.Changed += NotifyObservers;
    }

    /// <summary>While true, observers are not called, not even later. Bindings still update.</summary>
    public bool IsLocked { get; set; }

    protected MetagameCacheCollection Caches { get; }
    protected PlayerAccount Account => Caches.Account;
    protected MetagameConfigCollection Config => Caches.Account.Config;
    protected SafeClock Clock => Caches.Clock;
    protected TData Data => _section.Data;

    /// <summary>Tracks which bindings have read this cache.</summary>
    protected Changes Changes { get; } = new();

    /// <summary>Calls <paramref name="react"/> whenever the value read changes, also if only because time has passed. Not in previews.</summary>
    /// <remarks>The first call comes at once, before the cache can have observers.</remarks>
    protected void React<T>(Func<T> read, Action<T> react) => Caches.React(read, react);

    /// <summary>Calls back whenever a rule reports an event of this type. Not in previews.</summary>
    protected void Hear<T>(Action<T> hear) => Caches.Hear(hear);

    /// <summary>Replaces the section by the server's data.</summary>
    public virtual void UpdateCache(TData? data) => _section.Replace(data);

    /// <param name="addOnly">False to call the observer at once as well.</param>
    public void AddCacheObserverCallback(Action<TCache> cacheChanged, bool addOnly = true)
    {
        _cacheChanged += cacheChanged;
        if (!addOnly)
            cacheChanged((TCache)this);
    }

    public void RemoveObserverCallback(Action<TCache> cacheChanged) => _cacheChanged -= cacheChanged;

    /// <summary>Calls all observers in the order in which they were added, even if some of them throw.</summary>
    public virtual void NotifyObservers()
    {
        Changes.Raise();
        if (!IsLocked)
            Guard.Raise(_cacheChanged, (TCache)this);
    }

    public void LockCache() => IsLocked = true;

    public void UnlockCache(bool notify)
    {
        IsLocked = false;
        if (notify)
            NotifyObservers();
    }

    Type IMetagameCache.Message => typeof(TData);
    void IMetagameCache.Serve(Runtime runtime) => runtime.Set((TCache)this);
}
