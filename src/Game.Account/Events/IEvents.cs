using Game.Account.Routes;
using Protos;

namespace Game.Account.Events;

/// <summary>Reads live events and claims their rewards.</summary>
[Routes("metagame.eventHandler")]
public interface IEvents
{
    /// <summary>The current state of all events and their currencies.</summary>
    static readonly Push<DataEvents> Received = new("metagame.eventHandler.eventsReceived");

    [Refreshes, RefusesByCode] Task<GetEventsAnswer> GetEvents(DefaultArgs args);

    /// <summary>Stores the score that the player has seen.</summary>
    [RefusesByCode] Task<DefaultAnswer> UpdateLastSeenScore(UpdateLastSeenScoreArgs args);

    /// <summary>Claims the lowest unclaimed milestone.</summary>
    [Panics, RefusesByCode] Task<ClaimEventMilestoneAnswer> ClaimMilestoneReward(DefaultArgs eventId);

    /// <summary>Claims all remaining rewards of an event that has ended.</summary>
    [Panics, RefusesByCode] Task<ClaimAllPendingRewardsAnswer> ClaimAllPendingRewards(DefaultArgs eventId);

    /// <summary>Marks an event as seen.</summary>
    Task<SetEventSeenAnswer> SetEventSeen(DefaultArgs eventId);

    /// <summary>Returns an event's ranking.</summary>
    [ChangesNothing] Task<EventResultsAnswer> GetEventResults(DefaultArgs eventId);
}
