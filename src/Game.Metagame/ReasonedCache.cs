using Google.Protobuf;

namespace Game.Metagame;

/// <summary>A cache whose observers want to know what has happened.</summary>
public abstract class ReasonedCache<TCache, TData, TReason> : MetagameCache<TCache, TData>
    where TCache : ReasonedCache<TCache, TData, TReason> where TData : class, IMessage<TData>, new() where TReason : struct, Enum
{
    private readonly TReason _unknown;

    /// <param name="unknown">Stands for changes of which nobody has said why.</param>
    protected ReasonedCache(MetagameCacheCollection caches, TReason unknown)
        : base(caches) => _unknown = CacheUpdateReason = unknown;

    /// <summary>Why observers are called, while they are.</summary>
    public TReason CacheUpdateReason { get; private set; }

    public void NotifyObserversWithReason(TReason reason)
    {
        var outer = CacheUpdateReason;
        CacheUpdateReason = reason;
        base.NotifyObservers();
        CacheUpdateReason = outer;
    }

    public override void NotifyObservers()
    {
        base.NotifyObservers();
        CacheUpdateReason = _unknown;
    }

    /// <summary>Says why the account changes next; observers may hear of that later.</summary>
    protected void Explain(TReason reason) => CacheUpdateReason = reason;
}
