using Game.Account.Routes;
using Protos;

namespace Game.Account.Events;

/// <summary>Lets players take part in live events.</summary>
[Routes("metagame.eventHandler")]
public interface IEvents
{
    /// <summary>All events and their currencies, as they are now.</summary>
    static readonly Push<DataEvents> Received = new("metagame.eventHandler.eventsReceived");

    [Refreshes, RefusesByCode] Task<GetEventsAnswer> GetEvents(DefaultArgs args);

    /// <summary>The player knows of his score.</summary>
    [RefusesByCode] Task<DefaultAnswer> UpdateLastSeenScore(UpdateLastSeenScoreArgs args);

    /// <summary>Pays for the lowest milestone that is open.</summary>
    [Panics, RefusesByCode] Task<ClaimEventMilestoneAnswer> ClaimMilestoneReward(DefaultArgs eventId);

    /// <summary>Pays for everything that an event has left when it is over.</summary>
    [Panics, RefusesByCode] Task<ClaimAllPendingRewardsAnswer> ClaimAllPendingRewards(DefaultArgs eventId);

    /// <summary>The player has looked at an event.</summary>
    Task<SetEventSeenAnswer> SetEventSeen(DefaultArgs eventId);

    /// <summary>How players are placed in an event.</summary>
    [ChangesNothing] Task<EventResultsAnswer> GetEventResults(DefaultArgs eventId);
}
