using Game.Account.Events;
using Game.Screens.Widgets;
using Protos;
using static Game.Screens.Widgets.MilestoneCard;

namespace Game.Screens.Events;

/// <summary>Computes a player's progress through the milestones of a live event.</summary>
public static class EventMilestones
{
    extension(Event evt)
    {
        /// <summary>
        /// All milestones, the lowest first. In special events, the next one stays locked until the player has claimed the earlier ones.
        /// </summary>
        public IReadOnlyList<Milestone> ListMilestones()
        {
            var milestones = new List<Milestone>();
            var (isWaiting, isAhead) = (false, false);
            foreach (var (points, rewards) in evt.Milestones)
            {
                var state = points <= evt.Progress ? RewardState.Collected
                    : points <= evt.Score ? isWaiting ? RewardState.PendingToCollect : RewardState.ReadyToCollect
                    : isAhead || (isWaiting && evt.IsSpecial) ? RewardState.Locked
                    : RewardState.InProgress;
                isWaiting |= state == RewardState.ReadyToCollect;
                isAhead |= state == RewardState.InProgress;
                milestones.Add(new Milestone(milestones.Count, (int)points, rewards, state));
            }

            return milestones;
        }

        /// <summary>The progress towards the first unclaimed milestone, or else the last one.</summary>
        public MilestoneProgress? FindWay()
        {
            var milestones = evt.ListMilestones();
            if (milestones.Count == 0)
                return null;

            var next = milestones.FirstOrDefault(static milestone => milestone.State != RewardState.Collected) ?? milestones[^1];
            var from = next.Index == 0 ? 0 : milestones[next.Index - 1].Points;
            var length = next.Points - from;
            return new MilestoneProgress(next.Index, Math.Clamp(evt.Score - from, 0, length), length, Math.Clamp(evt.LastSeenScore - from, 0, length), Math.Max(0, evt.Score - evt.LastSeenScore));
        }
    }
}
