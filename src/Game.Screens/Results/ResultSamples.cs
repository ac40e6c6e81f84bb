using Game.Account.Events;
using Game.Match.Flow;
using Game.Metagame;
using Game.Screens.Events;
using Protos;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Results;

/// <summary>Results of matches, for screens that are opened on their own.</summary>
public static class ResultSamples
{
    /// <summary>Creates the result of a match during the special event.</summary>
    /// <param name="isEventMatch">Whether the match counts for the event.</param>
    /// <param name="score">The points before the match, whose prizes are claimed. The last prize needs 120.</param>
    public static SummaryScreenModel Finish(bool isEventMatch, int score = 18)
    {
        var special = EventSamples.BeginSpecialEvent(Runtime.Current.Get<MetagameCacheCollection>().Account);
        Reward[] rewards = [new() { Category = RewardCategory.Currency, Type = "hard", Amount = 5 }, new() { Category = RewardCategory.Currency, Type = "soft", Amount = 80 }, new() { Category = RewardCategory.Chest, Type = "chest_2", Amount = 1 }, new() { Category = RewardCategory.Skin, Type = "locked", Amount = 1 }];
        foreach (var (points, reward) in new uint[] { 18, 40, 75, 120 }.Zip(rewards))
            special.MilestonesRewards[points] = new RewardList { Rewards = { reward } };

        special.Score = special.Progress = score;
        var counters = special.Tasks.Select(static (task, index) => new EventTaskCounter(task, index == 0 ? 1 : index * 2, (index == 0 ? 1 : index * 2) * task.Points)).ToArray();
        if (isEventMatch)
            special.Score += counters.Sum(static counter => counter.TotalScore);

        return new SummaryScreenModel("match", MatchType.MultiplayerSolo, new MatchEndedStruct { RankPosition = 1, Kills = 2, IsPayingEnergy = isEventMatch, TeamSize = 1 }, "lion")
        {
            IsPayingEnergy = isEventMatch,
            Event = EventSummaryScreenModel.Of(special, isEventMatch, counters),
        };
    }
}
