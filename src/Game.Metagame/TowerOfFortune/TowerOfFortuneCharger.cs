using Game.Account.TowerOfFortune;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.TowerOfFortune;

/// <summary>Deducts the prices of the tower of fortune from the client's account. The server does the same with its own.</summary>
public sealed partial class TowerOfFortuneCharger
{
    /// <summary>The name under which analytics counts visits to the tower.</summary>
    public const string Visit = "tower_of_fortune";

    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }

    /// <param name="source">The purpose for analytics, such as "StartTowerOfFortune".</param>
    /// <returns>The missing amount; 0 if the player has paid.</returns>
    /// <exception cref="ArgumentException">The currency is unknown.</exception>
    public long TryPaying(TofCurrencySpec cost, string source)
    {
        var missing = TowerRules.GetMissing(Caches.Account, cost);
        if (missing > 0)
            return missing;

        Rewards.Book(() => TowerRules.Pay(Caches.Account, cost));
        var climb = PlayerPreferences.TowerPlaythrough;
        Analytics.Send(new CurrencySpent(
            Caches.PlayerCache.PublicId, source, climb, Analytics.GetInteractionId(Visit), "metagameHash", AmountOf(TowerRules.Gold), AmountOf(TowerRules.Gems), "0", cost.Type == TowerRules.Free ? 1 : 0, climb));
        return 0;

        int AmountOf(string currency) => cost.Type == currency ? (int)cost.Amount : 0;
    }

    [AnalyticsEvent("TowerOfFortuneCurrencySpent")]
    private sealed record CurrencySpent(
        [property: AnalyticsKey("playerID")] string PlayerId, string Source, [property: AnalyticsKey("playthroughID")] string Playthrough, [property: AnalyticsKey("interactionID")] string Interaction,
        string MetagameHash, int SoftCurrency, int HardCurrency, string Iap, int Free, [property: AnalyticsKey("towerID")] string Tower);
}
