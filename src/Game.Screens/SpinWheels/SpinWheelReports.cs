/*
 * Turns the stages of a wheel visit into analytics events. The button at home calls Offer, and the
 * screen calls Enter when it is presented, then Win once the wheel has stopped, or Fail when the
 * spin throws a WheelSpinException. A cancelled spin reports neither. The events carry the wheel's
 * parameters with the player's league, trophies and balances, as the player cache holds them at
 * the time of the call.
 */
using Game.Account.Rewards;
using Game.LiveOps.Modules;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Platform.Reporting;
using Protos;

namespace Game.Screens.SpinWheels;

/// <summary>Tells analytics what players do at prize wheels.</summary>
internal sealed partial class SpinWheelReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>Reports that the wheel's button shows at home.</summary>
    public void Offer(WheelMetadata wheel) => Analytics.Send(new Impression(new WheelParameters(wheel), Caches.PlayerCache.League, Caches.PlayerCache.Trophies, Caches.PlayerCache.Gold, Caches.PlayerCache.Gems));

    public void Enter(WheelMetadata wheel) =>
        Analytics.Send(new Entered(new WheelParameters(wheel), wheel.Wedges.Count, IsRestored: false, Caches.PlayerCache.League, Caches.PlayerCache.Trophies, Caches.PlayerCache.Gold, Caches.PlayerCache.Gems));

    /// <param name="won">The prize, which the account already contains.</param>
    public void Win(WheelMetadata wheel, IEnumerable<Reward?> all, int index, IReadOnlyList<Reward> won)
    {
        // Passed on to Describe as well, which needs them to work out the balances before the win.
        var (gold, gems) = (won.GetGoldRewards(), won.GetGemRewards());
        Analytics.Send(Describe(wheel, all, gold, gems) with
        {
            SpinSuccess = true,
            SoftReward = gold,
            HardReward = gems,
            Chests = won.Where(static reward => reward.Category == RewardCategory.Chest).DescribeForAnalytics(),
            Rewards = won.DescribeForAnalytics(),
            WedgeSelected = index,
        });
    }

    public void Fail(WheelMetadata wheel, IEnumerable<Reward?> all, string reason) => Analytics.Send(Describe(wheel, all) with { FailureReason = reason });

    private Results Describe(WheelMetadata wheel, IEnumerable<Reward?> all, int gold = 0, int gems = 0)
    {
        // The cache gives the balances after the spin, and those before are found by subtracting
        // the winnings. With 1250 gold cached and 50 won, the player had 1200 before. Fail passes
        // no winnings, so both balances are equal.
        var player = Caches.PlayerCache;
        // OfType drops the null entries of wedges without a reward, so WheelRewards may describe
        // fewer prizes than WedgesCount counts.
        return new Results(
            new WheelParameters(wheel), wheel.Wedges.Count, player.League, player.Trophies, player.Gold - gold, player.Gems - gems, player.Gold, player.Gems, all.OfType<Reward>().DescribeForAnalytics());
    }

    [AnalyticsParameters]
    private sealed record WheelParameters(string WheelId, string GroupId, WheelType EntryType, double EntryPrice, string EntryCurrency)
    {
        /// <summary>
        /// A wheel without monetization is reported with price 0 and currency "free".
        /// </summary>
        public WheelParameters(WheelMetadata wheel)
            : this(wheel.Id, wheel.GroupedWheel.Id, wheel.Type, wheel.Monetization?.PricePoint ?? 0, wheel.Monetization is { } price ? $"{price.Type}" : "free")
        {
        }
    }

    [AnalyticsEvent("SpinWheelImpression")] private sealed record Impression(WheelParameters Wheel, int League, int PlayerTrophies, int SoftBalance, int HardBalance);

    [AnalyticsEvent("SpinWheelEntered")]
    private sealed record Entered(WheelParameters Wheel, int WedgesCount, bool IsRestored, int League, int PlayerTrophies, int SoftBalance, int HardBalance);

    [AnalyticsEvent("SpinWheelResults")]
    private sealed record Results(
        WheelParameters Wheel, int WedgesCount, int League, int PlayerTrophies, int SoftBalanceBefore, int HardBalanceBefore, int SoftBalanceAfter, int HardBalanceAfter, string WheelRewards)
    {
        public bool SpinSuccess { get; init; }
        public bool IsRestored { get; init; }
        public string TransactionId { get; init; } = "";
        public long? SoftReward { get; init; }
        public long? HardReward { get; init; }
        public string? Chests { get; init; }
        public string? Rewards { get; init; }
        /// <summary>
        /// Stays null after a failed spin, which keeps that apart from a win on wedge 0.
        /// </summary>
        public int? WedgeSelected { get; init; }
        public string? FailureReason { get; init; }
    }
}
