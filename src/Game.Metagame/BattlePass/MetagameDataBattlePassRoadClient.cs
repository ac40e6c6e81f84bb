using Game.Account.BattlePass;
using Game.Account.Routes;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.BattlePass;

/// <summary>Fetches what the player has reached on the battle pass, and buys him points.</summary>
public sealed partial class MetagameDataBattlePassRoadClient
{
    /// <summary>The server is deciding what a reward is.</summary>
    private bool _isAsking;

    [Dependency] private static partial IBattlePass BattlePass { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }

    /// <summary>Fetches the next reward of a lane.</summary>
    /// <returns>What the player has got; nothing if nothing waits, or if he is still waiting for the last one.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<CollectedRewards> Claim(bool isPremium)
    {
        if (_isAsking || BattlePassRules.FindOpenTier(Caches.Account, isPremium, Caches.Clock.Now()) == null)
            return CollectedRewards.None;

        _isAsking = true;
        try
        {
            var pass = new DefaultArgs { Parameter = Caches.BattlePassRoadCache.Id };
            var answer = isPremium ? await BattlePass.ClaimPremiumBattlePassRoad(pass) : await BattlePass.ClaimFreeBattlePassRoad(pass);
            using var _ = Caches.Account.Hold();
            // Another season may have begun in between.
            if (Caches.BattlePassRoadCache.Id == pass.Parameter)
                BattlePassRules.SetClaimed(Caches.Account, isPremium, answer.TierClaimed);

            return new CollectedRewards(answer.Rewards, Rewards.AddRewardsToCaches(Caches, answer.Rewards));
        }
        finally
        {
            _isAsking = false;
        }
    }

    /// <summary>Buys points for gems; they count at once.</summary>
    /// <exception cref="RequestException">So many cannot be had, the player cannot pay, or the server refused.</exception>
    public async Task PurchaseBattlePassPoints(int pointsToBuy)
    {
        BattlePassRules.BuyPoints(Caches.Account, pointsToBuy);
        await BattlePass.PurchaseBattlePassPoints(new PurchaseBattlePassPointsArgs { Amount = pointsToBuy, GemsCost = Caches.Account.Config.BattlePassRoadConfig.GetPointsCost(pointsToBuy) });
    }
}
