using Game.Account.Events;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Results;

/// <summary>The player's progress in the special event through a match, or the progress that was missed.</summary>
/// <param name="IsEventMatch">Whether the player has paid energy, so that the match counts for the event.</param>
/// <param name="TaskCounters">How often the player has done each of the event's tasks, the most valuable first.</param>
public sealed record EventSummaryScreenModel(Event Event, bool IsEventMatch, IReadOnlyList<EventTaskCounter> TaskCounters)
{
    private const int MostLostRewards = 2;
    private const float SecondsToLook = 0.6f;

    /// <summary>The sum of the event points for all tasks.</summary>
    public int TotalMatchScore { get; } = TaskCounters.Sum(static counter => counter.TotalScore);

    /// <summary>The progress towards the milestone that was next before the match; null for an event without milestones.</summary>
    public MilestoneProgress? Progress { get; private init; }

    /// <summary>The rewards of that milestone, if the player has reached it and has not claimed them yet.</summary>
    public IReadOnlyList<Reward> RewardsToCollect { get; private init; } = [];

    /// <summary>Some of the event's rewards, shown to players who have played another mode.</summary>
    public IReadOnlyList<Reward> LostRewards { get; private init; } = [];

    /// <param name="evt">The event after the match. Its score contains the points if the match counts.</param>
    /// <inheritdoc cref="EventSummaryScreenModel"/>
    public static EventSummaryScreenModel Of(Event evt, bool isEventMatch, IEnumerable<EventTaskCounter> taskCounters)
    {
        var model = new EventSummaryScreenModel(evt, isEventMatch, [.. taskCounters.OrderByDescending(static counter => counter.EventTask.Points)]);
        var (before, after) = isEventMatch ? (evt.Score - model.TotalMatchScore, evt.Score) : (evt.Score, evt.Score + model.TotalMatchScore);
        if (evt.Milestones.ToArray() is not { Length: > 0 } milestones)
            return model;

        // If all milestones are reached, the last one shows.
        var shown = Array.FindIndex(milestones, milestone => before < milestone.Points) is >= 0 and var next ? next : milestones.Length - 1;
        var (points, rewards) = ((int)milestones[shown].Points, milestones[shown].Rewards);
        var start = shown > 0 ? (int)milestones[shown - 1].Points : 0;

        // A milestone that the player has already claimed does not show its rewards again.
        var isOpen = before < points || evt.Progress < points;
        return model with
        {
            Progress = new MilestoneProgress(shown, Math.Min(after, points) - start, points - start, Math.Min(before, points) - start, model.TotalMatchScore)
            {
                AreLost = !isEventMatch,
                Prize = isOpen ? rewards.FirstOrDefault() : null,
                IsAnnounced = isEventMatch && isOpen && after >= points,
                Delay = SecondsToLook,
            },
            RewardsToCollect = isEventMatch && isOpen && after >= points ? rewards : [],
            LostRewards = isEventMatch ? [] : FindLostRewards([.. milestones.Where(milestone => milestone.Points > after).Select(static milestone => milestone.Rewards)]),
        };
    }

    /// <summary>Returns rewards of the next milestones, and the main reward of the last one.</summary>
    /// <param name="ahead">The rewards of the milestones beyond the points that the match was worth.</param>
    private static List<Reward> FindLostRewards(IReadOnlyList<IReadOnlyList<Reward>> ahead)
    {
        var lost = new List<Reward>();
        foreach (var rewards in ahead.SkipLast(1).TakeWhile(_ => lost.Count < MostLostRewards))
            lost.AddRange(rewards.Take(MostLostRewards));

        if (ahead is not [.., var last])
            return lost;

        if (lost.Count < MostLostRewards)
            lost.AddRange(last.Skip(1).Take(MostLostRewards));

        lost.AddRange(last.Take(1));
        return lost;
    }
}
