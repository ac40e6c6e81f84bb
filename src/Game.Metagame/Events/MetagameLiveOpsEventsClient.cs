using Game.Account.Events;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Events;

/// <summary>Fetches live events, and what the player has reached in them.</summary>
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

    /// <summary>The player has won access to live events, and the server has not begun any for him.</summary>
    public bool CanJoin => EventRules.IsOpen(Caches.Account) && Cache is { Events.Count: 0, Currencies.Count: 0 };

    /// <summary>Lets events begin for who has won access to them.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task Join() => CanJoin ? GetEvents() : Task.CompletedTask;

    /// <summary>Asks how all events stand.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task GetEvents() => InFlight.Once(new AllEvents(), async () =>
    {
        var answer = await Events.GetEvents(new DefaultArgs());
        Cache.UpdateCache(new DataEvents { Events = { answer.Events }, SeasonalCurrencies = { answer.SeasonalCurrencies } });
    });

    /// <summary>Fetches the reward of the lowest open milestone.</summary>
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

    /// <summary>Fetches everything that an event has left, which is gone then.</summary>
    /// <inheritdoc cref="ClaimEventMilestoneRewards"/>
    public Task<CollectedRewards> ClaimAllPendingRewardsFromEvent(string eventId) => InFlight.Once(new Remainder(eventId), async () =>
    {
        var answer = await Events.ClaimAllPendingRewards(new DefaultArgs { Parameter = eventId });
        EventRules.Remove(Caches.Account, eventId);
        return Rewards.AddRewardsToCaches(Caches, answer.Rewards);
    });

    /// <summary>The player knows of his score.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task UpdateLastSeenScore(string eventId, int lastSeenScore)
    {
        await Events.UpdateLastSeenScore(new UpdateLastSeenScoreArgs { EventId = eventId, LastSeenScore = lastSeenScore });
        if (EventRules.Find(Caches.Account, eventId) != null)
            EventRules.SeeScore(Caches.Account, eventId, lastSeenScore);
    }

    /// <summary>The player looks at an event, which pays the first time.</summary>
    /// <returns>What he got; the account has it already.</returns>
    public Reward? SeeEvent(string eventId)
    {
        if (EventRules.Find(Caches.Account, eventId) is not { Seen: false })
            return null;

        var reward = Cache.See(eventId);
        Events.SetEventSeen(new DefaultArgs { Parameter = eventId }).Forget();
        return reward;
    }

    /// <summary>Asks how players are placed.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<EventResults> GetEventResults(string eventId) => (await Events.GetEventResults(new DefaultArgs { Parameter = eventId })).Result;

    public void Dispose() => Pushes.Unsubscribe(IEvents.Received);

    private sealed record AllEvents;

    private sealed record Milestone(string EventId);

    private sealed record Remainder(string EventId);
}
