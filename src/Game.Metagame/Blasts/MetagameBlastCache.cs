using Game.Account.Blasts;
using Game.Account.Shop;
using Protos;

namespace Game.Metagame.Blasts;

/// <summary>The boards on which the player uncovers rewards.</summary>
public sealed class MetagameBlastCache : ReasonedCache<MetagameBlastCache, GetBlastsResponse, MetagameBlastCache.UpdateReason>
{
    /// <summary>Blasts begin at any time, and players come home often.</summary>
    private const long SecondsBetweenQueries = 10 * 60;

    private long _lastQuery;

    public MetagameBlastCache(MetagameCacheCollection caches)
        : base(caches, UpdateReason.Unknown) => React(() => Blast is { Finished: false } blast && GetRemainingTime() == 0 ? blast.Id : "", over =>
        {
            if (over.Length > 0)
                NotifyObserversWithReason(UpdateReason.BlastTimeFinished);
        });

    /// <summary>Why observers are called.</summary>
    public enum UpdateReason
    {
        Unknown,
        BlastUpdated,
        BoardEntered,
        BoardExited,
        PicksUpdated,
        SymbolFlipped,
        JackpotFound,
        BlastTimeFinished,
        BlastCacheDirty,
        BlastFinished,
    }

    public Blast? Blast => Data.Blasts.FirstOrDefault();

    /// <summary>Joins what belongs to one look at the blast.</summary>
    public string BlastTraceId { get; private set; } = "";

    /// <summary>The server need not be asked again now.</summary>
    public bool HasBeenRecentlyQueried => Clock.Now() < _lastQuery + SecondsBetweenQueries;

    public bool HasActiveBlast => Blast is { Finished: false };

    /// <summary>The player has paid for the board and has no pick left.</summary>
    public bool PlayerNeedsPicks => Blast is { CurrentBoard.Entered: true, Picks: 0 };

    /// <summary>Picks for real money; none unless a board sells them.</summary>
    public ShopProduct? Product => Blast is { Finished: false } blast && blast.GetProduct() is { } product ? new ShopProduct(Account, product, "") : null;

    public override void UpdateCache(GetBlastsResponse? data)
    {
        _lastQuery = Clock.Now();
        Explain(UpdateReason.BlastUpdated);
        base.UpdateCache(data);
    }

    /// <summary>In seconds.</summary>
    public long GetRemainingTime() => Math.Max(0, (long)(Blast?.Scheduling?.EndDate ?? 0) - Clock.Now());

    /// <summary>Forgets the blast, so that the next visit asks for it again.</summary>
    public void SetDirty()
    {
        _lastQuery = 0;
        Explain(UpdateReason.BlastCacheDirty);
        base.UpdateCache(null);
    }

    public void RenewTraceIDs() => BlastTraceId = Guid.NewGuid().ToString();

    internal void ChangeFor(UpdateReason reason, Action change)
    {
        Explain(reason);
        change();
    }
}
