/*
 * Turns actions in live events into analytics records, each with a snapshot of the event made by
 * Describe at the moment of sending. EventClaims passes ClaimMilestone and ClaimRest as callbacks
 * and calls them once the server has answered or the request has failed. InteractionId is read
 * from GameAnalytics and ties the records to the interaction started last, such as by EventsDoor.
 */
using Game.Account.Events;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Metagame.Players;
using Game.Metagame.Rewards;
using Game.Platform.Reporting;
using Protos;

namespace Game.Screens.Events;

/// <summary>Reports to analytics what players do with live events.</summary>
internal sealed partial class LiveEventReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial RankedEventReports Ranked { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// Null is allowed and sends the record without an event.
    /// </summary>
    public void Select(Event? evt) => Analytics.Send(new Selected(Analytics.InteractionId, Describe(evt)));

    public void ClaimMilestone(Event evt, IReadOnlyList<Reward>? rewards)
    {
        // Null means that the claim failed. An empty list is a success that brought nothing.
        if (rewards == null)
            Analytics.Send(new MilestoneFailed(Analytics.InteractionId, Describe(evt)));
        else
            Analytics.Send(new MilestoneClaimed(Analytics.InteractionId, Describe(evt), rewards.DescribeForAnalytics()));

        FollowClaim(evt, rewards);
        // Sent after the outcome and for both outcomes. A claim with two rewards thus sends
        // MilestoneClaimed, makes two calls to Ranked and ends with MilestoneAttempted.
        Analytics.Send(new MilestoneAttempted(Analytics.InteractionId, Describe(evt)));
    }

    /// <summary>
    /// Follows the same steps as ClaimMilestone, but with records of its own, which analytics knows
    /// under names with "PastEvent".
    /// </summary>
    public void ClaimRest(Event evt, IReadOnlyList<Reward>? rewards)
    {
        if (rewards == null)
            Analytics.Send(new RestFailed(Analytics.InteractionId, Describe(evt)));
        else
            Analytics.Send(new RestClaimed(Analytics.InteractionId, Describe(evt), rewards.DescribeForAnalytics()));

        FollowClaim(evt, rewards);
        Analytics.Send(new RestAttempted(Analytics.InteractionId, Describe(evt)));
    }

    /// <summary>Reports a match that has counted for the special event.</summary>
    /// <param name="energyBefore">The player's energy before the match.</param>
    /// <param name="points">The points that the match has brought.</param>
    public void EndMatch(string matchId, string charId, int charTrophies, uint energyBefore, int points)
    {
        var (player, special) = (Caches.PlayerCache, Caches.LiveOpsEventsCache.SpecialEvent);
        // Without a special event there is nothing to relate the match to, so no record is sent.
        if (special == null)
            return;

        // The energy cost is the drop since before the match: 8 before and 6 now gives 2. If a
        // refill has raised it from 6 to 9, Math.Min makes the cost 0, where a plain unsigned
        // subtraction would wrap to a huge number. Negative points are likewise raised to 0 before
        // the cast. Milestones are sent as one text of their points, such as "10,25,50".
        Analytics.Send(new MatchEnded(
            matchId, special.Id, special.Type, special.Category, special.Group, special.Pack, $"char_{charId}", charTrophies, player.League, energyBefore - Math.Min(energyBefore, player.EventEnergyAmount),
            player.EventEnergyAmount, (uint)Math.Max(0, points), special.Score, string.Join(',', special.Milestones.Select(static milestone => milestone.Points))));
    }

    /// <param name="isSentToStore">Whether the player has too little energy and is led to the shop.</param>
    public void Play(bool isSentToStore) => Analytics.Send(new PlayClicked(isSentToStore, Analytics.InteractionId));

    /// <summary>
    /// Passes rewards on one by one; a failed claim, with null, passes none.
    /// </summary>
    private void FollowClaim(Event evt, IReadOnlyList<Reward>? rewards)
    {
        foreach (var reward in rewards ?? [])
            Ranked.Claim(evt, reward);
    }

    private static EventParameters? Describe(Event? evt) => evt == null ? null : new EventParameters(evt);

    /// <summary>Describes the event of a report.</summary>
    [AnalyticsParameters]
    private sealed record EventParameters(
        string LiveEventId, string LiveEventType, string LiveEventCategory, EventGroup LiveEventGroup, string LiveEventPack, ulong LiveEventDuration, int LiveEventRanking, int LiveEventScore,
        int LiveEventProgress, ulong LiveEventEndsAt, int LiveEventAvailableRewards, int LiveEventMilestonesToClaim)
    {
        /// <summary>
        /// Copies the values, so later changes to the event do not alter a record. Arguments match
        /// by position and several neighbours are of type int, so the compiler would not notice if
        /// two of them, such as rank and score, were swapped.
        /// </summary>
        public EventParameters(Event evt)
            : this(evt.Id, evt.Type, evt.Category, evt.Group, evt.Pack, evt.Duration, evt.Rank, evt.Score, evt.Progress, evt.EndsAt, evt.CountAvailableRewards(), evt.AvailableMilestones.Count())
        {
        }
    }

    /// <summary>
    /// The name in the attribute is separate from that of the record, so renaming a record here
    /// leaves the attribute's name as it is.
    /// </summary>
    [AnalyticsEvent("LiveEventSelected")] private sealed record Selected(string InteractionId, EventParameters? Event);
    [AnalyticsEvent("LiveEventClaimMilestoneAttempt")] private sealed record MilestoneAttempted(string InteractionId, EventParameters? Event);
    [AnalyticsEvent("LiveEventClaimMilestoneSuccess")] private sealed record MilestoneClaimed(string InteractionId, EventParameters? Event, string LiveEventMilestoneRewards);
    [AnalyticsEvent("LiveEventClaimMilestoneFailure")] private sealed record MilestoneFailed(string InteractionId, EventParameters? Event);
    [AnalyticsEvent("LiveEventClaimPastEventAttempt")] private sealed record RestAttempted(string InteractionId, EventParameters? Event);
    [AnalyticsEvent("LiveEventClaimPastEventSuccess")] private sealed record RestClaimed(string InteractionId, EventParameters? Event, string LiveEventRewards);
    [AnalyticsEvent("LiveEventClaimPastEventFailure")] private sealed record RestFailed(string InteractionId, EventParameters? Event);
    [AnalyticsEvent("LiveEventPlayButtonClicked")] private sealed record PlayClicked(bool SentToStore, string InteractionId);

    /// <summary>
    /// EndMatch fills this by position. EnergyCost, EnergyAfter and EventPointsDelta are all uint,
    /// so keep their order the same in both places.
    /// </summary>
    [AnalyticsEvent("LiveEventMatchEndSummary")]
    private sealed record MatchEnded(
        string MatchId, string LiveEventId, string LiveEventType, string LiveEventCategory, EventGroup LiveEventGroup, string LiveEventPack, string CharacterId, int CharacterTrophies, int PlayerLeague,
        uint EnergyCost, uint EnergyAfter, uint EventPointsDelta, int EventScore, string EventMilestones);
}
