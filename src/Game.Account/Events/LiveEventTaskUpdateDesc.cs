using Protos;

namespace Game.Account.Events;

/// <summary>The progress that a fulfilled task has brought in a live event, for display.</summary>
/// <param name="CompletedMilestonePoints">The points of the milestone that was reached; -1 if none was.</param>
/// <param name="PointsToNextMilestone">The points still missing; -1 if there is no further milestone.</param>
public sealed record LiveEventTaskUpdateDesc(Event Event, EventTask CompletedTask, int EarnedPoints, long CompletedMilestonePoints, int PointsToNextMilestone)
{
    public static LiveEventTaskUpdateDesc Of(EventScored scored) =>
        new(scored.Event, scored.Task, scored.Points, scored.Event.CompletedMilestoneWithPoints(scored.Points), scored.Event.GetPointsForNextMilestone());

    /// <summary>Orders several updates, of which only the first is shown: reached
    /// milestones first, then the nearest next milestone, then the most points.</summary>
    public bool HasHigherPriority(LiveEventTaskUpdateDesc other)
    {
        if (CompletedMilestonePoints > 0 || other.CompletedMilestonePoints > 0)
            return CompletedMilestonePoints > other.CompletedMilestonePoints;

        var (isAhead, isOtherAhead) = (PointsToNextMilestone > 0, other.PointsToNextMilestone > 0);
        if (isAhead != isOtherAhead)
            return isAhead;

        return isAhead ? PointsToNextMilestone < other.PointsToNextMilestone : EarnedPoints > other.EarnedPoints;
    }
}
