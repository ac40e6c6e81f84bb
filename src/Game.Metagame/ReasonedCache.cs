using Google.Protobuf;

namespace Game.Metagame;

/// <summary>A cache that tells its observers the reason of a change.</summary>
public abstract class ReasonedCache<TCache, TData, TReason> : MetagameCache<TCache, TData>
    where TCache : ReasonedCache<TCache, TData, TReason> where TData : class, IMessage<TData>, new() where TReason : struct, Enum
{
    private readonly TReason _unknown;

    /// <param name="unknown">The reason of changes that were not explained.</param>
    protected ReasonedCache(MetagameCacheCollection caches, TReason unknown)
        : base(caches) => _unknown = CacheUpdateReason = unknown;

    /// <summary>The reason of the present change. Valid while observers are called.</summary>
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

    /// <summary>Sets the reason of the next change. Observers may be called later.</summary>
    protected void Explain(TReason reason) => CacheUpdateReason = reason;
}
