using Game.Account.Blasts;
using Game.Account.Rewards;
using Game.Account.Shop;
using Protos;

namespace Game.Metagame.Blasts;

/// <summary>The player's blast: boards with hidden symbols.</summary>
public sealed class MetagameBlastCache : ReasonedCache<MetagameBlastCache, GetBlastsResponse, MetagameBlastCache.UpdateReason>
{
    /// <summary>The interval between two requests for the blast. It may begin at
    /// any time, and the client asks whenever the player comes home.</summary>
    private const long SecondsBetweenQueries = 10 * 60;

    private const long Day = 24 * 60 * 60;

    private long _lastQuery;

    public MetagameBlastCache(MetagameCacheCollection caches)
        : base(caches, UpdateReason.Unknown) => React(() => Blast is { Finished: false } blast && GetRemainingTime() == 0 ? blast.Id : "", over =>
        {
            if (over.Length > 0)
                NotifyObserversWithReason(UpdateReason.BlastTimeFinished);
        });

    /// <summary>The reason why observers are called.</summary>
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

    /// <summary>The id that connects all requests of one visit to the blast in analytics.</summary>
    public string BlastTraceId { get; private set; } = "";

    /// <summary>True if the server was asked a short time ago. An answer from before midnight does not count, since most blasts begin then.</summary>
    public bool HasBeenRecentlyQueried => Clock.Now() < _lastQuery + SecondsBetweenQueries && Clock.Now() / Day == _lastQuery / Day;

    /// <summary>True if the player has got a coming jackpot elsewhere. The server replaces it when the client requests the blast.</summary>
    public bool HasOutdatedJackpot =>
        Blast is { Finished: false } blast && blast.Boards.Skip(blast.GetCurrentBoardIndex()).Any(board => board.Jackpot is { } jackpot && !RewardUtils.CanUse(Account, jackpot));

    public bool HasActiveBlast => Blast is { Finished: false };

    /// <summary>True if the player is on the board but has no picks left.</summary>
    public bool PlayerNeedsPicks => Blast is { CurrentBoard.Entered: true, Picks: 0 };

    /// <summary>The product that sells picks for real money; null if the board has none.</summary>
    public ShopProduct? Product => Blast is { Finished: false } blast && blast.GetProduct() is { } product ? new ShopProduct(Account, product, "") : null;

    public override void UpdateCache(GetBlastsResponse? data)
    {
        _lastQuery = Clock.Now();
        Explain(UpdateReason.BlastUpdated);
        base.UpdateCache(data);
    }

    /// <summary>The remaining time in seconds.</summary>
    public long GetRemainingTime() => Math.Max(0, (long)(Blast?.Scheduling?.EndDate ?? 0) - Clock.Now());

    /// <summary>Clears the blast, so that the next visit requests it again.</summary>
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
