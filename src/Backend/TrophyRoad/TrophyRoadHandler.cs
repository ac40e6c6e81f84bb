using Backend.Hosting;
using Game.Account.TrophyRoad;
using Protos;

namespace Backend.TrophyRoad;

/// <summary>Gives the rewards that players and characters have reached on their trophy roads.</summary>
internal sealed class TrophyRoadHandler(Visit visit) : ITrophyRoad
{
    public async Task<PurchaseAnswer> ClaimReward(TrophyRoadClaimRewardArgs args) => new()
    {
        Rewards =
        {
            args.ScopeCharId.Length == 0
                ? TrophyRoadRules.Claim(visit.Account, args.NewCharId, visit.Random, visit.Now)
                : TrophyRoadRules.ClaimMastery(visit.Account, args.ScopeCharId, args.NewCharId, visit.Random, visit.Now),
        },
    };
}
