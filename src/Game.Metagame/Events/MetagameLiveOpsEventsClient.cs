using Game.Account.Events;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Events;

/// <summary>Loads live events and claims their rewards.</summary>
[Listens]
public sealed partial class MetagameLiveOpsEventsClient : IDisposable
{
    public MetagameLiveOpsEventsClient() => Pushes.Subscribe(IEvents.Received, Cache.Begin);

    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial IEvents Events { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial InFlight InFlight { get; }

    private MetagameLiveOpsEventsCache Cache => Caches.LiveOpsEventsCache;

    /// <summary>True if the player has unlocked live events, but the server has not started any yet.</summary>
    public bool CanJoin => EventRules.IsOpen(Caches.Account) && Cache is { Events.Count: 0, Currencies.Count: 0 };

    /// <summary>Requests the first events after the player has unlocked them.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task Join() => CanJoin ? GetEvents() : Task.CompletedTask;

    /// <summary>Loads all events.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task GetEvents() => InFlight.Once(new AllEvents(), async () =>
    {
        var answer = await Events.GetEvents(new DefaultArgs());
        Cache.UpdateCache(new DataEvents { Events = { answer.Events }, SeasonalCurrencies = { answer.SeasonalCurrencies } });
    });

    /// <summary>Claims the lowest unclaimed milestone.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> ClaimEventMilestoneRewards(string eventId) => InFlight.Once(new Milestone(eventId), async () =>
    {
        var answer = await Events.ClaimMilestoneReward(new DefaultArgs { Parameter = eventId });
        if (EventRules.Find(Caches.Account, eventId) is { } evt)
        {
            evt.Progress = answer.StepClaimed;
            Caches.Account.Events.Touch();
        }

        return Rewards.AddRewardsToCaches(Caches, answer.Rewards);
    });

    /// <summary>Claims all remaining rewards of an ended event, and removes it.</summary>
    /// <inheritdoc cref="ClaimEventMilestoneRewards"/>
    public Task<CollectedRewards> ClaimAllPendingRewardsFromEvent(string eventId) => InFlight.Once(new Remainder(eventId), async () =>
    {
        var answer = await Events.ClaimAllPendingRewards(new DefaultArgs { Parameter = eventId });
        EventRules.Remove(Caches.Account, eventId);
        return Rewards.AddRewardsToCaches(Caches, answer.Rewards);
    });

    /// <summary>Stores the score that the player has seen.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task UpdateLastSeenScore(string eventId, int lastSeenScore)
    {
        await Events.UpdateLastSeenScore(new UpdateLastSeenScoreArgs { EventId = eventId, LastSeenScore = lastSeenScore });
        if (EventRules.Find(Caches.Account, eventId) != null)
            EventRules.SeeScore(Caches.Account, eventId, lastSeenScore);
    }

    /// <summary>Marks an event as seen, which gives a reward the first time.</summary>
    /// <returns>The reward, already added to the account; null if there is none.</returns>
    public Reward? SeeEvent(string eventId)
    {
        if (EventRules.Find(Caches.Account, eventId) is not { Seen: false })
            return null;

        var reward = Cache.See(eventId);
        Events.SetEventSeen(new DefaultArgs { Parameter = eventId }).Forget();
        return reward;
    }

    /// <summary>Loads the ranking of an event.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<EventResults> GetEventResults(string eventId) => (await Events.GetEventResults(new DefaultArgs { Parameter = eventId })).Result;

    public void Dispose() => Pushes.Unsubscribe(IEvents.Received);

    private sealed record AllEvents;

    private sealed record Milestone(string EventId);

    private sealed record Remainder(string EventId);
}
