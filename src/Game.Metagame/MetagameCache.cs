using Game.Account;
using Game.Account.Configuration;
using Game.Platform.Clock;
using Google.Protobuf;

namespace Game.Metagame;

/// <summary>Any cache, for what is done with all of them.</summary>
public interface IMetagameCache
{
    /// <summary>The type of the message behind the cache.</summary>
    internal Type Message { get; }

    /// <summary>Lets everybody who asks for this kind of cache get this one.</summary>
    internal void Serve(Runtime runtime);
}

/// <summary>The client's copy of one part of the account.</summary>
/// <remarks>
/// A <see cref="BindAttribute">[Bind]</see> property that reads it follows by itself, also when it asks a rule of the account.
/// What a cache knows beyond its message calls <see cref="Changes.Read()"/> where it is given out, and <see cref="NotifyObservers"/> where it changes.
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

    /// <summary>While true, observers hear of nothing, and not later either. Screens follow all the same.</summary>
    public bool IsLocked { get; set; }

    protected MetagameCacheCollection Caches { get; }
    protected PlayerAccount Account => Caches.Account;
    protected MetagameConfigCollection Config => Caches.Account.Config;
    protected SafeClock Clock => Caches.Clock;
    protected TData Data => _section.Data;

    /// <summary>Who read something here.</summary>
    protected Changes Changes { get; } = new();

    /// <summary>Does something whenever what is read becomes different, also by the mere passing of time. Previews do not.</summary>
    /// <remarks>The reaction is called at once as well, before anybody can observe the cache.</remarks>
    protected void React<T>(Func<T> read, Action<T> react) => Caches.React(read, react);

    /// <summary>Does something whenever a rule reports a thing of this kind. Previews do not.</summary>
    protected void Hear<T>(Action<T> hear) => Caches.Hear(hear);

    /// <summary>Takes over what the server says.</summary>
    public virtual void UpdateCache(TData? data) => _section.Replace(data);

    /// <param name="addOnly">Without the call at once that brings an observer up to date.</param>
    public void AddCacheObserverCallback(Action<TCache> cacheChanged, bool addOnly = true)
    {
        _cacheChanged += cacheChanged;
        if (!addOnly)
            cacheChanged((TCache)this);
    }

    public void RemoveObserverCallback(Action<TCache> cacheChanged) => _cacheChanged -= cacheChanged;

    /// <summary>Tells everybody in the order in which they came; one who fails keeps it from those after him.</summary>
    public virtual void NotifyObservers()
    {
        Changes.Raise();
        if (IsLocked)
            return;

        try
        {
            _cacheChanged?.Invoke((TCache)this);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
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
