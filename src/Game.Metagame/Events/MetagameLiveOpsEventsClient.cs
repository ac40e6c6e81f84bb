using Game.Account.Events;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Protos;

namespace Game.Metagame.Events;

/// <summary>Fetches live events, and what the player has reached in them.</summary>
[Listens]
public sealed partial class MetagameLiveOpsEventsClient : IDisposable
{
    private Task? _fetching;

    public MetagameLiveOpsEventsClient() => Pushes.Subscribe(IEvents.Received, events => Cache.UpdateCache(events));

    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial IEvents Events { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private MetagameLiveOpsEventsCache Cache => Caches.LiveOpsEventsCache;

    /// <summary>Asks how all events stand. Who asks meanwhile waits for the same answer.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task GetEvents() => _fetching is { IsCompleted: false } ? _fetching : _fetching = Fetch();

    /// <summary>Fetches the reward of the lowest open milestone.</summary>
    /// <returns>What the player gets; the account does not have it yet.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<IReadOnlyList<Reward>> ClaimEventMilestoneRewards(string eventId)
    {
        var answer = await Events.ClaimMilestoneReward(new DefaultArgs { Parameter = eventId });
        if (EventRules.Find(Caches.Account, eventId) is not { } evt)
            return [];

        evt.Progress = answer.StepClaimed;
        Caches.Account.Events.Touch();
        return answer.Rewards;
    }

    /// <summary>Fetches everything that an event has left, which is gone then.</summary>
    /// <inheritdoc cref="ClaimEventMilestoneRewards"/>
    public async Task<IReadOnlyList<Reward>> ClaimAllPendingRewardsFromEvent(string eventId)
    {
        var answer = await Events.ClaimAllPendingRewards(new DefaultArgs { Parameter = eventId });
        EventRules.Remove(Caches.Account, eventId);
        return answer.Rewards;
    }

    /// <summary>The player knows of his score.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task UpdateLastSeenScore(string eventId, int lastSeenScore)
    {
        await Events.UpdateLastSeenScore(new UpdateLastSeenScoreArgs { EventId = eventId, LastSeenScore = lastSeenScore });
        if (EventRules.Find(Caches.Account, eventId) != null)
            EventRules.SeeScore(Caches.Account, eventId, lastSeenScore);
    }

    /// <summary>The player looks at an event.</summary>
    public void SeeEvent(string eventId)
    {
        if (EventRules.Find(Caches.Account, eventId) == null)
            return;

        Cache.See(eventId);
        Events.SetEventSeen(new DefaultArgs { Parameter = eventId }).Forget();
    }

    /// <summary>Asks how players are placed.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<EventResults> GetEventResults(string eventId) => (await Events.GetEventResults(new DefaultArgs { Parameter = eventId })).Result;

    public void Dispose() => Pushes.Unsubscribe(IEvents.Received);

    private async Task Fetch()
    {
        var answer = await Events.GetEvents(new DefaultArgs());
        Cache.UpdateCache(new DataEvents { Events = { answer.Events }, SeasonalCurrencies = { answer.SeasonalCurrencies } });
    }
}
