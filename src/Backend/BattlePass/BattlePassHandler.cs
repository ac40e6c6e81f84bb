using System.Globalization;
using Backend.Hosting;
using Backend.Matches;
using Backend.Missions;
using Backend.Players;
using Backend.Seasons;
using Backend.Storage;
using Game.Account;
using Game.Account.BattlePass;
using Game.Account.Connection;
using Game.Account.Rewards;
using Protos;

namespace Backend.BattlePass;

/// <inheritdoc cref="IBattlePass"/>
internal sealed class BattlePassHandler(Visit visit) : IBattlePass, IArrival, IMatchPart, ISeasonPart
{
    /// <summary>The longest expected session in seconds. Sessions hardly ever
    /// last longer, and the next login checks the premium pass anyway.</summary>
    private const int LongestStay = 24 * 60 * 60;

    private PlayerAccount Account => visit.Account;

    /// <summary>Gives the player the battle pass of the current season. All players have the same one.</summary>
    public void Refresh()
    {
        var seasons = Account.Config.SeasonConfig;
        var season = seasons.GetSeasonAt(visit.Now);
        var id = season.ToString(CultureInfo.InvariantCulture);
        var next = season > 0 && BattlePassRules.Find(Account)?.BattlePassId != id && visit.GetPlan<PlayerBattlePass>() is { FreeRoad.Count: > 0 } plan ? plan : null;
        SendUnpaid(isOver: next != null);
        if (next == null)
            return;

        // -1, because the first tier may require no points and is still unclaimed.
        Account.BattlePassRoad.Replace(new DataBattlePassRoad
        {
            PlayerBattlePass = new PlayerBattlePass(next) { BattlePassId = id, EndsAt = (ulong)seasons.GetEnd(season), FreeClaimed = -1, PremiumClaimed = -1 },
        });
    }

    /// <summary>Sends the letter with unclaimed premium rewards at the moment when the
    /// premium pass ends, so that an online player need not buy it again.</summary>
    public void Await()
    {
        var (playerId, secondsLeft) = (visit.Player.Id, (long)Account.Subscription.Data.ExpiresAt - visit.Now);
        if (secondsLeft is <= 0 or > LongestStay)
            return;

        visit.Transaction.World.Later(secondsLeft + 1, SendLetter, $"end of premium pass: {playerId}");

        void SendLetter(Transaction later)
        {
            if (later.Find(playerId) is not { IsOnline: true } player)
                return;

            var then = new Visit(later, player);
            if (new BattlePassHandler(then).SendUnpaid(isOver: false))
                then.Send(ILogin.Outdated, new DefaultAnswer());
        }
    }

    public void Begin(SeasonReset reset)
    {
        Refresh();
        reset.PlayerBattlePass = BattlePassRules.Find(Account);
    }

    public void Leave(PlayerExitArgs result) => BattlePassRules.AddKills(Account, result.Kills.Count);

    public async Task<ClaimBattlePassRoadAnswer> ClaimFreeBattlePassRoad(DefaultArgs battlePassId) => Claim(battlePassId.Parameter, isPremium: false);

    public async Task<ClaimBattlePassRoadAnswer> ClaimPremiumBattlePassRoad(DefaultArgs battlePassId) => Claim(battlePassId.Parameter, isPremium: true);

    /// <remarks>The client has already subtracted the price on its side, by the same rules.</remarks>
    public async Task<DefaultAnswer> PurchaseBattlePassPoints(PurchaseBattlePassPointsArgs args)
    {
        BattlePassRules.BuyPoints(Account, args.Amount, visit.Now);
        return new DefaultAnswer();
    }

    /// <summary>Sends the rewards that the player reached but did not claim before the season or the premium pass ended, as a letter.</summary>
    /// <returns>True if there were any.</returns>
    private bool SendUnpaid(bool isOver)
    {
        if (BattlePassRules.Find(Account) is not { } pass)
            return false;

        var (record, paidUntil, end) = (Account.Get<BattlePassRecord>(), (long)Account.Subscription.Data.ExpiresAt, (long)pass.EndsAt);
        var hasLapsed = paidUntil <= visit.Now && paidUntil > Math.Max(record.Data.SettledUntil, end - Account.Config.SeasonConfig.SeasonDurationInSeconds);
        if (hasLapsed)
        {
            record.Data.SettledUntil = paidUntil;
            record.Touch();
            new MissionDealer(visit).PayUnclaimed(static mission => mission.IsSubscriberOnly, paidUntil - 1);
        }

        var unpaid = new RewardList();
        if (isOver)
            Take(isPremium: false);

        if (hasLapsed || (isOver && paidUntil >= end))
            Take(isPremium: true);

        if (unpaid.Rewards.Count == 0)
            return false;

        MailRules.Send(Account, isOver ? $"battle-pass-{pass.BattlePassId}" : $"premium-pass-{paidUntil}", unpaid, visit.Now, isOver ? "mail_battle_pass" : "mail_premium_pass");
        new MailHandler(visit).Tell();
        return true;

        void Take(bool isPremium)
        {
            while (BattlePassRules.FindOpenTier(Account, isPremium, Math.Min(paidUntil, end) - 1) is { } tier)
            {
                BattlePassRules.SetClaimed(Account, isPremium, tier.ScoreRequired);
                foreach (var reward in tier.Rewards?.Rewards ?? [])
                    RewardUtils.Add(unpaid.Rewards, reward);
            }
        }
    }

    private ClaimBattlePassRoadAnswer Claim(string passId, bool isPremium)
    {
        var tier = BattlePassRules.Claim(Account, passId, isPremium, visit.Now);
        return new ClaimBattlePassRoadAnswer { Rewards = { RandomRewards.Earn(Account, tier.Rewards?.Rewards ?? [], visit.Now, visit.Random) }, TierClaimed = tier.ScoreRequired };
    }
}
