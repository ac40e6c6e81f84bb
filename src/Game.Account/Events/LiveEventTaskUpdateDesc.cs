using Protos;

namespace Game.Account.Events;

/// <summary>What a task has brought to a live event, to be shown.</summary>
/// <param name="CompletedMilestonePoints">The milestone that this has reached; -1 for none.</param>
/// <param name="PointsToNextMilestone">-1 when none is ahead.</param>
public sealed record LiveEventTaskUpdateDesc(Event Event, EventTask CompletedTask, int EarnedPoints, long CompletedMilestonePoints, int PointsToNextMilestone)
{
    public static LiveEventTaskUpdateDesc Of(EventScored scored) =>
        new(scored.Event, scored.Task, scored.Points, scored.Event.CompletedMilestoneWithPoints(scored.Points), scored.Event.GetPointsForNextMilestone());

    /// <summary>Of several, only the one before which no other goes is shown.</summary>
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
