using System.Globalization;
using Backend.Hosting;
using Backend.Matches;
using Backend.Seasons;
using Game.Account;
using Game.Account.BattlePass;
using Game.Account.Rewards;
using Protos;

namespace Backend.BattlePass;

/// <inheritdoc cref="IBattlePass"/>
internal sealed class BattlePassHandler(Visit visit) : IBattlePass, IArrival, IMatchPart, ISeasonPart
{
    private PlayerAccount Account => visit.Account;

    /// <summary>Each season has a battle pass of its own, which is the same for everybody.</summary>
    public void Refresh()
    {
        var seasons = Account.Config.SeasonConfig;
        var season = seasons.GetSeasonAt(visit.Now);
        var id = season.ToString(CultureInfo.InvariantCulture);
        if (season == 0 || visit.GetPlan<PlayerBattlePass>() is not { FreeRoad.Count: > 0 } plan || BattlePassRules.Find(Account)?.BattlePassId == id)
            return;

        // The first tier may ask for no points, and is still to be fetched.
        Account.BattlePassRoad.Replace(new DataBattlePassRoad
        {
            PlayerBattlePass = new PlayerBattlePass(plan) { BattlePassId = id, EndsAt = (ulong)seasons.GetEnd(season), FreeClaimed = -1, PremiumClaimed = -1 },
        });
    }

    public void Begin(SeasonReset reset)
    {
        Refresh();
        reset.PlayerBattlePass = BattlePassRules.Find(Account);
    }

    public void Leave(PlayerExitArgs result) => BattlePassRules.AddKills(Account, result.Kills.Count);

    public async Task<ClaimBattlePassRoadAnswer> ClaimFreeBattlePassRoad(DefaultArgs battlePassId) => Claim(battlePassId.Parameter, isPremium: false);

    public async Task<ClaimBattlePassRoadAnswer> ClaimPremiumBattlePassRoad(DefaultArgs battlePassId) => Claim(battlePassId.Parameter, isPremium: true);

    /// <remarks>The player's program has taken the price already; the rules know it without being told.</remarks>
    public async Task<DefaultAnswer> PurchaseBattlePassPoints(PurchaseBattlePassPointsArgs args)
    {
        BattlePassRules.BuyPoints(Account, args.Amount);
        return new DefaultAnswer();
    }

    private ClaimBattlePassRoadAnswer Claim(string passId, bool isPremium)
    {
        var tier = BattlePassRules.Claim(Account, passId, isPremium, visit.Now);
        return new ClaimBattlePassRoadAnswer { Rewards = { RandomRewards.Earn(Account, tier.Rewards?.Rewards ?? [], visit.Now, visit.Random) }, TierClaimed = tier.ScoreRequired };
    }
}
