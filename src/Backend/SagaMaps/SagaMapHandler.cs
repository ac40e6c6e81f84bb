using Backend.Hosting;
using Backend.Matches;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.SagaMaps;
using Game.Account.TrophyRoad;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.SagaMaps;

/// <inheritdoc cref="ISagaMaps"/>
internal sealed class SagaMapHandler(Visit visit) : ISagaMaps, IMatchPart
{
    private const uint HoursPerDay = 24;
    private const string Feature = "saga_map";

    private PlayerAccount Account => visit.Account;

    private Section<SagaMapRecord> Record => Account.Get<SagaMapRecord>();

    public void Leave(PlayerExitArgs result)
    {
        foreach (var change in SagaMapRules.FinishMatch(Account, result, visit.Now))
            visit.Send(ISagaMaps.MissionIncrease, change);
    }

    public async Task<SagaMapAnswer> GetSagaMap()
    {
        var isNew = SagaMapRules.IsExpired(Account, visit.Now) && Begin();
        return SagaMapRules.IsExpired(Account, visit.Now) ? new SagaMapAnswer() : new SagaMapAnswer { SagaMap = SagaMapRules.Find(Account), NewOne = isNew };
    }

    public async Task<DefaultAnswer> SelectLevel(SagaMapSelectLevelArgs args)
    {
        SagaMapRules.Select(Account, args.SagaMapId, args.SelectedLevel);
        return new DefaultAnswer();
    }

    /// <remarks>Also on a map whose time is up while the player looks at it.</remarks>
    public async Task<SagaMapRewardsWithSourceAnswer> ClaimLevelReward(SagaMapClaimLevelRewardArgs args) =>
        new() { RewardsWithSourceList = Earn(SagaMapRules.Claim(Account, args.SagaMapId, args.Level)), SagaMap = SagaMapRules.Find(Account) };

    public async Task<SagaMapClaimTopRewardWithSourceAnswer> ClaimTopReward(SagaMapClaimTopRewardArgs args) => new() { RewardsWithSourceList = Earn([SagaMapRules.ClaimTop(Account, args.SagaMapId)]) };

    public async Task<ClaimExpiredSagaMapRewardsAnswer> ClaimExpiredSagaMapRewards(SagaMapClaimExpiredRewardsArgs args)
    {
        var map = SagaMapRules.Get(Account, args.SagaMapId);
        if (!map.HasUnclaimedRewardsFromPreviousSagaMap)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "Nothing was left on the last map.");

        map.HasUnclaimedRewardsFromPreviousSagaMap = false;
        Account.Get<SagaMap>().Touch();
        var rewards = RandomRewards.Earn(Account, Record.Data.Unpaid, visit.Now, visit.Random);
        Record.Replace(null);
        return new ClaimExpiredSagaMapRewardsAnswer { Rewards = new RewardList { Rewards = { rewards } } };
    }

    private SagaMapRewardWithSourceList Earn(IEnumerable<SagaMapRewardWithSource> rewards) => new()
    {
        RewardsWithSource =
        {
            rewards.SelectMany(reward => RandomRewards.Earn(Account, [reward.Reward], visit.Now, visit.Random).Select(earned => new SagaMapRewardWithSource { Reward = earned, Source = reward.Source })),
        },
    };

    private bool Begin()
    {
        if (visit.GetPlan<SagaMapPlan>() is not { } plan || !FeatureRules.IsUnlocked(Account, Feature) || Occurrence.At(visit.Now, plan.Days * HoursPerDay) is not { } turn)
            return false;

        if (SagaMapRules.Find(Account) is { } last && SagaMapRules.TakeAll(last) is { Count: > 0 } unpaid)
        {
            Record.Data.Unpaid.Add(unpaid);
            Record.Touch();
        }

        Account.Get<SagaMap>().Replace(new SagaMap(plan.Map)
        {
            Id = turn.Id,
            League = (int)Account.Player.Data.League,
            CreatedAt = new Timestamp { Seconds = visit.Now },
            Expiration = new Timestamp { Seconds = turn.End - 1 },
            HasUnclaimedRewardsFromPreviousSagaMap = Record.Data.Unpaid.Count > 0,
        });
        return true;
    }
}
