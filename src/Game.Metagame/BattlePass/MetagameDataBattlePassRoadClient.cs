using Game.Account.BattlePass;
using Game.Account.Routes;
using Protos;

namespace Game.Metagame.BattlePass;

/// <summary>Fetches what the player has reached on the battle pass, and buys him points.</summary>
public sealed partial class MetagameDataBattlePassRoadClient
{
    [Dependency] private static partial IBattlePass BattlePass { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>Fetches the next reward of a lane.</summary>
    /// <returns>What the player gets; the account does not have it yet.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<IReadOnlyList<Reward>> Claim(bool isPremium)
    {
        var args = new DefaultArgs { Parameter = Caches.BattlePassRoadCache.Id };
        var answer = isPremium ? await BattlePass.ClaimPremiumBattlePassRoad(args) : await BattlePass.ClaimFreeBattlePassRoad(args);
        BattlePassRules.SetClaimed(Caches.Account, isPremium, answer.TierClaimed);
        return answer.Rewards;
    }

    /// <summary>Buys points for gems; they count at once.</summary>
    /// <exception cref="RequestException">So many cannot be had, the player cannot pay, or the server refused.</exception>
    public async Task PurchaseBattlePassPoints(int pointsToBuy)
    {
        BattlePassRules.BuyPoints(Caches.Account, pointsToBuy);
        await BattlePass.PurchaseBattlePassPoints(new PurchaseBattlePassPointsArgs { Amount = pointsToBuy, GemsCost = Caches.Account.Config.BattlePassRoadConfig.GetPointsCost(pointsToBuy) });
    }
}
