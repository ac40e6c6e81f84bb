using Game.Account.Events;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Results;

/// <summary>How a match has brought the player on in the special event, or could have.</summary>
/// <param name="IsEventMatch">It has cost energy, and counts.</param>
/// <param name="TaskCounters">What he has done of all that the event asks for, the most valuable first.</param>
public sealed record EventSummaryScreenModel(Event Event, bool IsEventMatch, IReadOnlyList<EventTaskCounter> TaskCounters)
{
    private const int MostLostRewards = 2;
    private const float SecondsToLook = 0.6f;

    /// <summary>What all of it is worth.</summary>
    public int TotalMatchScore { get; } = TaskCounters.Sum(static counter => counter.TotalScore);

    /// <summary>The way to the milestone for which the player has worked; none for an event without.</summary>
    public MilestoneProgress? Progress { get; private init; }

    /// <summary>What waits for the player there, once he has reached it.</summary>
    public IReadOnlyList<Reward> RewardsToCollect { get; private init; } = [];

    /// <summary>A taste of what the player misses who plays something else.</summary>
    public IReadOnlyList<Reward> LostRewards { get; private init; } = [];

    /// <param name="evt">With the points of the match, if it counts.</param>
    /// <inheritdoc cref="EventSummaryScreenModel"/>
    public static EventSummaryScreenModel Of(Event evt, bool isEventMatch, IEnumerable<EventTaskCounter> taskCounters)
    {
        var model = new EventSummaryScreenModel(evt, isEventMatch, [.. taskCounters.OrderByDescending(static counter => counter.EventTask.Points)]);
        var (before, after) = isEventMatch ? (evt.Score - model.TotalMatchScore, evt.Score) : (evt.Score, evt.Score + model.TotalMatchScore);
        if (evt.Milestones.ToArray() is not { Length: > 0 } milestones)
            return model;

        // Whoever has done everything sees the last one.
        var shown = Array.FindIndex(milestones, milestone => before < milestone.Points) is >= 0 and var next ? next : milestones.Length - 1;
        var (points, rewards) = ((int)milestones[shown].Points, milestones[shown].Rewards);
        var start = shown > 0 ? (int)milestones[shown - 1].Points : 0;

        // What the player has fetched before does not wait for him again.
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

    /// <summary>The next ones, and the best of all at the end.</summary>
    /// <param name="ahead">Of all milestones that the match would not have reached, either.</param>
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
