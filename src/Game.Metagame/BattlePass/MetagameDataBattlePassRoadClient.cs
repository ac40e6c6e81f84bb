using Game.Account.BattlePass;
using Game.Account.Routes;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.BattlePass;

/// <summary>Claims rewards of the battle pass, and buys points.</summary>
public sealed partial class MetagameDataBattlePassRoadClient
{
    [Dependency] private static partial IBattlePass BattlePass { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }

    /// <summary>True while a purchase of points waits for the server's answer.</summary>
    public bool IsBuying => InFlight.Things.Contains(new Points());

    /// <summary>Claims the next reward of a road.</summary>
    /// <returns>The rewards; none if there was nothing to claim.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> Claim(bool isPremium) => InFlight.Once(new NextReward(isPremium), async () =>
    {
        if (BattlePassRules.FindOpenTier(Caches.Account, isPremium, Caches.Clock.Now()) == null)
            return CollectedRewards.None;

        var pass = new DefaultArgs { Parameter = Caches.BattlePassRoadCache.Id };
        var answer = isPremium ? await BattlePass.ClaimPremiumBattlePassRoad(pass) : await BattlePass.ClaimFreeBattlePassRoad(pass);
        using var _ = Caches.Account.Hold();
        // The season may have changed while the request was under way.
        if (Caches.BattlePassRoadCache.Id == pass.Parameter)
            BattlePassRules.SetClaimed(Caches.Account, isPremium, answer.TierClaimed);

        return Rewards.AddRewardsToCaches(Caches, answer.Rewards);
    });

    /// <summary>Buys points with gems. They count at once.</summary>
    /// <exception cref="RequestException">The player cannot buy this many points or cannot pay, or the server refused.</exception>
    public Task PurchaseBattlePassPoints(int pointsToBuy) => InFlight.Once(new Points(), async () =>
    {
        Rewards.Book(() => BattlePassRules.BuyPoints(Caches.Account, pointsToBuy, Caches.Clock.Now()));
        await BattlePass.PurchaseBattlePassPoints(new PurchaseBattlePassPointsArgs { Amount = pointsToBuy, GemsCost = Caches.Account.Config.BattlePassRoadConfig.GetPointsCost(pointsToBuy) });
    });

    private sealed record NextReward(bool IsPremium);

    private sealed record Points;
}
