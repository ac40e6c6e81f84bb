/*
 * Builds analytics events from the piggy bank's cached state at the moment of the call, so callers
 * pass only what the caches cannot tell, such as where the tap came from.
 */
using Game.Metagame;
using Game.Platform.Reporting;

namespace Game.Screens.PiggyBank;

/// <summary>Tells analytics what players do with their piggy banks.</summary>
public sealed partial class PiggyBankReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <param name="source">Where the player tapped the piggy bank: "Store" or "Slider".</param>
    public void Click(string source, string shopInteractionId = "none") =>
        Analytics.Send(new Clicked(shopInteractionId, source, Caches.PiggyBankCache.CurrentLevel, Caches.PiggyBankCache.PiggyBankLeague));

    /// <summary>
    /// The popup calls this before it offers the missing currency, so the gems reported are the
    /// balance before any top-up.
    /// </summary>
    internal void NotEnoughCurrency() =>
        Analytics.Send(new Missed(Caches.PiggyBankCache.CurrentLevel, Caches.PiggyBankCache.PiggyBankLeague, Caches.PiggyBankCache.CostToOpen, Caches.PlayerCache.Gems));

    [AnalyticsEvent("ClickPiggyBank", HasCapitalKeys = true)]
    private sealed record Clicked([property: AnalyticsKey("shopInteractionId")] string Visit, string Source, int PiggyBankLevel, int PiggyBankLeague);

    /// <summary>
    /// The gem count is sent under the key "hardAfter", so renaming the property leaves that key
    /// unchanged.
    /// </summary>
    [AnalyticsEvent("PiggyBankNotEnoughCurrency", HasCapitalKeys = true)]
    private sealed record Missed(int PiggyBankLevel, int PiggyBankLeague, int CostToOpen, [property: AnalyticsKey("hardAfter")] int Gems);
}
