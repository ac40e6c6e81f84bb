using Protos;

namespace Game.Account.Events;

/// <summary>Reads how far a player is in a live event. Its milestones are scores, and the lowest comes first.</summary>
public static class ProtoEventExtensions
{
    private const string Special = "event_single";
    private const int LastRank = 5;

    extension(Event evt)
    {
        /// <summary>Its matches cost energy, and nobody is ranked.</summary>
        public bool IsSpecial => evt.Type == Special;

        public IEnumerable<(long Points, IReadOnlyList<Reward> Rewards)> Milestones => evt.MilestonesRewards.OrderBy(static entry => entry.Key).Select(static entry => ((long)entry.Key, (IReadOnlyList<Reward>)entry.Value.Rewards));

        /// <summary>Those that the player has reached and not been paid for.</summary>
        public IEnumerable<(long Points, IReadOnlyList<Reward> Rewards)> AvailableMilestones => evt.Milestones.Where(milestone => milestone.Points > evt.Progress && milestone.Points <= evt.Score);

        public int CountAvailableRewards() => evt.AvailableMilestones.Count();

        /// <summary>The player has been paid for everything.</summary>
        public bool HasCompletedAllMilestones() => evt.Milestones.All(milestone => milestone.Points <= evt.Progress);

        /// <summary>The milestone that the last points have reached; -1 for none.</summary>
        public long CompletedMilestoneWithPoints(int points) =>
            evt.AvailableMilestones.Select(static milestone => milestone.Points).Where(milestone => milestone > (long)evt.Score - points).DefaultIfEmpty(-1).First();

        /// <summary>What the player lacks to the milestone ahead; -1 when none is.</summary>
        public int GetPointsForNextMilestone() =>
            (int)evt.Milestones.Select(static milestone => milestone.Points).Where(milestone => milestone > evt.Score).Select(milestone => milestone - evt.Score).DefaultIfEmpty(-1).First();

        /// <summary>How far a score is on the way through all milestones, which are equally long there: from 0 to 1.</summary>
        public float GetWay(int score)
        {
            var (way, step, start) = (0f, 1f / Math.Max(1, evt.MilestonesRewards.Count), 0L);
            foreach (var (points, _) in evt.Milestones)
            {
                if (score < points)
                    return way + Math.Max(0, score - start) / (float)(points - start) * step;

                (way, start) = (way + step, points);
            }

            return way;
        }

        /// <summary>What the player gets when the event is over: for his score, then for his place.</summary>
        public IEnumerable<Reward> AllPendingRewards() =>
            evt.AvailableMilestones.SelectMany(static milestone => milestone.Rewards).Concat(evt.RankRewards.TryGetValue((uint)evt.Rank, out var ofRank) ? ofRank.Rewards : []);

        /// <summary>What the player gets for his place, the best first.</summary>
        public IReadOnlyList<Reward> GetRankingPrizes(Func<IReadOnlyList<Reward>, IReadOnlyList<Reward>> sort) =>
            evt.Rank is > 0 and <= LastRank && evt.RankRewards.TryGetValue((uint)evt.Rank, out var prizes) ? sort(prizes.Rewards) : [];
    }
}
