using Game.Metagame;
using Game.Metagame.PiggyBank;
using Game.Platform.Reporting;

namespace Game.Screens.PiggyBank;

/// <summary>Tells analytics how piggy banks fill, and what players do with them.</summary>
[Service<IPiggyBankAnalytics>]
public sealed partial class PiggyBankReports : IPiggyBankAnalytics
{
    private const float Percent = 100;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    void IPiggyBankAnalytics.IncreasePiggyBankPoints(int pointsAdded, double oldFillPercentage, double newFillPercentage, int piggyBankLevel, int piggyBankLeague) =>
        Analytics.Send(new Grown(pointsAdded, (float)oldFillPercentage * Percent, (float)newFillPercentage * Percent, piggyBankLevel, piggyBankLeague));

    void IPiggyBankAnalytics.FillPiggyBank(int piggyBankLeague, int piggyBankLevel, int costToOpen) => Analytics.Send(new Filled(costToOpen, piggyBankLevel, piggyBankLeague));

    /// <param name="source">Where the player has tapped it: "Store" or "Slider".</param>
    public void Click(string source, string shopInteractionId = "none") =>
        Analytics.Send(new Clicked(shopInteractionId, source, Caches.PiggyBankCache.CurrentLevel, Caches.PiggyBankCache.PiggyBankLeague));

    internal void NotEnoughCurrency() =>
        Analytics.Send(new Missed(Caches.PiggyBankCache.CurrentLevel, Caches.PiggyBankCache.PiggyBankLeague, Caches.PiggyBankCache.CostToOpen, Caches.PlayerCache.Gems));

    [AnalyticsEvent("PiggyBankModifiedPoints", HasCapitalKeys = true)]
    private sealed record Grown(int AddedPoints, float OldPercentage, float NewPercentage, int PiggyBankLevel, int PiggyBankLeague);

    [AnalyticsEvent("FillPiggyBank", HasCapitalKeys = true)] private sealed record Filled(int CostToOpen, int PiggyBankLevel, int PiggyBankLeague);

    [AnalyticsEvent("ClickPiggyBank", HasCapitalKeys = true)]
    private sealed record Clicked([property: AnalyticsKey("shopInteractionId")] string Visit, string Source, int PiggyBankLevel, int PiggyBankLeague);

    [AnalyticsEvent("PiggyBankNotEnoughCurrency", HasCapitalKeys = true)]
    private sealed record Missed(int PiggyBankLevel, int PiggyBankLeague, int CostToOpen, [property: AnalyticsKey("hardAfter")] int Gems);
}
