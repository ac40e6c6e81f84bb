/*
 * Gives each player a series of saga maps that run for a limited time, and pays their rewards.
 * GetSagaMap drives the series: once the current map has expired, it starts the next one. Begin
 * then moves the old map's rewards to the SagaMapRecord section, where they wait until
 * ClaimExpiredSagaMapRewards pays them. Progress and claims on the current map are left to
 * SagaMapRules, while RandomRewards credits what was claimed. Where this class edits a section's
 * data in place, it calls Touch on that section afterwards.
 */
using Backend.Hosting;
using Backend.Matches;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.SagaMaps;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.SagaMaps;

/// <inheritdoc cref="ISagaMaps"/>
internal sealed class SagaMapHandler(Visit visit) : ISagaMaps, IMatchPart
{
    /// <summary>
    /// In seconds, the unit of visit.Now and of the map's timestamps.
    /// </summary>
    private const long Day = 24 * 60 * 60;

    private PlayerAccount Account => visit.Account;

    private Section<SagaMapRecord> Record => Account.Get<SagaMapRecord>();

    public void Leave(PlayerExitArgs result)
    {
        foreach (var change in SagaMapRules.FinishMatch(Account, result, visit.Now))
            visit.Send(ISagaMaps.MissionIncrease, change);
    }

    public async Task<SagaMapAnswer> GetSagaMap()
    {
        // Comes first, because it may move the expiration that the next line tests.
        SetBack();
        var isNew = SagaMapRules.IsExpired(Account, visit.Now) && Begin();
        // Tested again, since Begin may have refused to start a map. The client then gets an empty
        // answer instead of the expired map.
        return SagaMapRules.IsExpired(Account, visit.Now) ? new SagaMapAnswer() : new SagaMapAnswer { SagaMap = SagaMapRules.Find(Account), NewOne = isNew };
    }

    public async Task<DefaultAnswer> SelectLevel(SagaMapSelectLevelArgs args)
    {
        SagaMapRules.Select(Account, args.SagaMapId, args.SelectedLevel);
        return new DefaultAnswer();
    }

    /// <remarks>Also allowed on a map that expires while the player has it open.</remarks>
    public async Task<SagaMapRewardsWithSourceAnswer> ClaimLevelReward(SagaMapClaimLevelRewardArgs args) =>
        new() { RewardsWithSourceList = Earn(SagaMapRules.Claim(Account, args.SagaMapId, args.Level)), SagaMap = SagaMapRules.Find(Account) };

    public async Task<SagaMapClaimTopRewardWithSourceAnswer> ClaimTopReward(SagaMapClaimTopRewardArgs args) => new() { RewardsWithSourceList = Earn([SagaMapRules.ClaimTop(Account, args.SagaMapId)]) };

    public async Task<ClaimExpiredSagaMapRewardsAnswer> ClaimExpiredSagaMapRewards(SagaMapClaimExpiredRewardsArgs args)
    {
        var map = SagaMapRules.Get(Account, args.SagaMapId);
        if (!map.HasUnclaimedRewardsFromPreviousSagaMap)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "Nothing was left on the last map.");

        // Cleared along with the payment, so that a repeated request stops at the check above.
        map.HasUnclaimedRewardsFromPreviousSagaMap = false;
        Account.Get<SagaMap>().Touch();
        // May cover several maps, since Begin adds to this list without emptying it.
        var rewards = RandomRewards.Earn(Account, Record.Data.Unpaid, visit.Now, visit.Random);
        Record.Data.Unpaid.Clear();
        Record.Touch();
        return new ClaimExpiredSagaMapRewardsAnswer { Rewards = new RewardList { Rewards = { rewards } } };
    }

    /// <summary>
    /// Rewards are earned one at a time, because one may turn into several, and each result has to
    /// carry the source of the reward it came from.
    /// </summary>
    private SagaMapRewardWithSourceList Earn(IEnumerable<SagaMapRewardWithSource> rewards) => new()
    {
        RewardsWithSource =
        {
            rewards.SelectMany(reward => RandomRewards.Earn(Account, [reward.Reward], visit.Now, visit.Random).Select(earned => new SagaMapRewardWithSource { Reward = earned, Source = reward.Source })),
        },
    };

    /// <summary>Corrects a map that began while the server's clock was ahead, so that it does not last longer than others.</summary>
    private void SetBack()
    {
        // Goes on only if the start lies in the future. With a start of 1,000 and a present time
        // of 400, ahead is 600.
        if (SagaMapRules.Find(Account) is not { CreatedAt: { } start } map || start.Seconds - visit.Now is not (> 0 and var ahead))
            return;

        start.Seconds -= ahead;
        // Moved by the same amount as the start, which keeps the map's duration unchanged.
        map.Expiration.Seconds -= ahead;
        Account.Get<SagaMap>().Touch();
    }

    /// <summary>Starts the next map. It lasts equally long for every player, from the player's own start.</summary>
    private bool Begin()
    {
        // Returning here leaves the record and the last map untouched, so a later visit can try
        // again.
        if (visit.GetPlan<SagaMapPlan>() is not { Maps.Count: > 0 } plan || !FeatureRules.IsUnlocked(Account, MetagameTrophyRoadConfig.SagaMapFeatureType))
            return false;

        var record = Record.Data;
        // Has to happen before Replace discards the last map, and before Unpaid is counted for the
        // new map's flag. A player's first map has no predecessor.
        if (SagaMapRules.Find(Account) is { } last)
            record.Unpaid.Add(SagaMapRules.TakeAll(last));

        // Copies the plan's map, so that the changes below do not reach the plan. Maps take turns:
        // with three maps and Begun at 4, index 1 is chosen, and only then does the initializer
        // raise Begun, giving the id "5".
        var map = new SagaMap(plan.Maps[(int)(record.Begun % plan.Maps.Count)])
        {
            Id = $"{++record.Begun}",
            League = (int)Account.Player.Data.League,
            CreatedAt = new Timestamp { Seconds = visit.Now },
            Expiration = new Timestamp { Seconds = visit.Now + plan.Days * Day },
            HasUnclaimedRewardsFromPreviousSagaMap = record.Unpaid.Count > 0,
        };
        ChooseCharacters(map);
        Record.Touch();
        Account.Get<SagaMap>().Replace(map);
        return true;
    }

    /// <summary>Assigns the player's own characters to the missions, each in turn.</summary>
    private void ChooseCharacters(SagaMap map)
    {
        // Falls back to an initial character, so that the array is never empty and the remainder
        // below never divides by zero.
        var owned = Account.Inventory.Data.Characters.Where(static character => character.IsUnlocked).Select(static character => character.Id).DefaultIfEmpty(TutorialConstants.InitialCharacters[0]).ToArray();
        visit.Random.Shuffle(owned);
        // Runs on across missions, so that characters repeat only after all have had a turn: two
        // characters and three places give the first, the second and the first again.
        var chosen = 0;
        foreach (var mission in map.Missions)
        {
            // Replaces only arguments that hold the Unlocked marker. The matches are copied to an
            // array first, since the loop writes to the collection it searches.
            foreach (var (name, _) in mission.Arguments.Where(static argument => argument.Value == ProtoRewardExtension.Unlocked).ToArray())
                mission.Arguments[name] = owned[chosen++ % owned.Length];
        }
    }
}
