using Protos;

namespace Game.Account.Events;

/// <summary>Computes a player's progress in a live event. Milestones are scores, sorted from the lowest.</summary>
public static class ProtoEventExtensions
{
    private const string Special = "event_single";

    extension(Event evt)
    {
        /// <summary>True for the special event, whose matches cost energy and which has no ranking.</summary>
        public bool IsSpecial => evt.Type == Special;

        public IEnumerable<(long Points, IReadOnlyList<Reward> Rewards)> Milestones => evt.MilestonesRewards.OrderBy(static entry => entry.Key).Select(static entry => ((long)entry.Key, (IReadOnlyList<Reward>)entry.Value.Rewards));

        /// <summary>The milestones that are reached but not claimed.</summary>
        public IEnumerable<(long Points, IReadOnlyList<Reward> Rewards)> AvailableMilestones => evt.Milestones.Where(milestone => milestone.Points > evt.Progress && milestone.Points <= evt.Score);

        public int CountAvailableRewards() => evt.AvailableMilestones.Count();

        /// <summary>True if the event has milestones, and further points bring none.</summary>
        public bool HasReachedAllMilestones() => evt.MilestonesRewards.Count > 0 && evt.Milestones.All(milestone => milestone.Points <= evt.Score);

        /// <summary>True if all milestones are claimed.</summary>
        public bool HasCompletedAllMilestones() => evt.Milestones.All(milestone => milestone.Points <= evt.Progress);

        /// <summary>The lowest milestone that the latest points have reached; -1 if they reached none.</summary>
        public long CompletedMilestoneWithPoints(int points) =>
            evt.AvailableMilestones.Select(static milestone => milestone.Points).Where(milestone => milestone > (long)evt.Score - points).DefaultIfEmpty(-1).First();

        /// <summary>The points missing for the next milestone; -1 if there is none.</summary>
        public int GetPointsForNextMilestone() =>
            (int)evt.Milestones.Select(static milestone => milestone.Points).Where(milestone => milestone > evt.Score).Select(milestone => milestone - evt.Score).DefaultIfEmpty(-1).First();

        /// <summary>The position of a score on a progress bar on which all milestones are equally far apart, from 0 to 1.</summary>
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

        /// <summary>True if the event has ended, but the server has not determined the player's place yet.</summary>
        public bool IsPlaceDue(long now) => evt is { IsSpecial: false, Score: > 0, RankPosition: 0 } && (long)evt.EndsAt <= now;

        /// <summary>All unclaimed rewards of an event that has ended: those for the score, then those for the rank.</summary>
        public IEnumerable<Reward> AllPendingRewards() =>
            evt.AvailableMilestones.SelectMany(static milestone => milestone.Rewards).Concat(evt.RankRewards.TryGetValue((uint)evt.Rank, out var ofRank) ? ofRank.Rewards : []);
    }
}
