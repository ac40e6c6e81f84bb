using Game.Metagame.Players;
using Game.Metagame.Rewards;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Tests.Players;

public sealed class PlayerReportTests : CacheTest, IAnalyticsLogger
{
    private readonly List<string> _heard = [];

    [Fact]
    public void What_changes_in_the_wallet_is_reported_with_what_is_left()
    {
        Account.Player.Data.Id = "ann";
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Reward[] rewards = [new() { Category = RewardCategory.Currency, Type = "soft", Amount = 250 }, new() { Category = RewardCategory.Currency, Type = "hard", Amount = 3 }];
        Runtime.Get<MetagameRewardClient>().AddRewardsToCaches(Caches, rewards);
        Runtime.Get<GameAnalytics>().Send(new Shown(rewards.DescribeForAnalytics(), new WalletParameters(Caches), new StatusParameters(Caches)));
        Assert.Equal(
            [
                "CurrencyVariation kind=hard balanceAfter=3 delta=3 publicId=ann",
                "CurrencyVariation kind=soft balanceAfter=250 delta=250 publicId=ann",
                $"Shown rewards=Currency_soft:250|Currency_hard:3 balanceSoft=250 balanceHard=3 balanceEnergy=0 league={Caches.PlayerCache.League} trophies=0 publicId=ann",
            ],
            _heard);
        Assert.Equal("", ((IEnumerable<Reward>?)null).DescribeForAnalytics());
    }

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) =>
        _heard.Add($"{eventId} {string.Join(' ', parameters.Where(static pair => pair.Value.Length > 0).Select(static pair => $"{pair.Key}={pair.Value}"))}");

    [AnalyticsEvent("Shown")]
    private sealed record Shown(string Rewards, WalletParameters Wallet, StatusParameters Status);
}
