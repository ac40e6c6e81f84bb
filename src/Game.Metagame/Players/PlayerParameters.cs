using Game.Platform.Reporting;

namespace Game.Metagame.Players;

/// <summary>The player's currencies, as parameters of an analytics event.</summary>
[AnalyticsParameters]
public sealed record WalletParameters(
    int BalanceSoft, int BalanceHard, uint BalanceEnergy, [property: AnalyticsKey("eventCurrencyBalance_")] Dictionary<string, int> EventCurrencies)
{
    public WalletParameters(MetagameCacheCollection caches)
        : this(caches.PlayerCache.Gold, caches.PlayerCache.Gems, caches.PlayerCache.EventEnergyAmount, caches.LiveOpsEventsCache.GetAllActiveCurrencyBalance())
    {
    }
}

/// <summary>The player's progress, as parameters of an analytics event.</summary>
[AnalyticsParameters]
public sealed record StatusParameters(int League, int Trophies)
{
    public StatusParameters(MetagameCacheCollection caches) : this(caches.PlayerCache.League, caches.PlayerCache.Trophies)
    {
    }
}
