using Protos;

namespace Game.Metagame.Events;

/// <summary>The events in which opened chests count.</summary>
public sealed class MetagamePlayerCrateEventsCache(MetagameCacheCollection caches) : MetagameCache<MetagamePlayerCrateEventsCache, GetPlayerCrateEventsAnswer>(caches)
{
    /// <summary>The event that runs; none most of the time.</summary>
    public PlayerCrateEvent? ActiveEvent => Data.PlayerCrateEvents.FirstOrDefault(crates => (long)crates.StartsAt <= Clock.Now() && Clock.Now() < (long)crates.EndsAt);

    /// <summary>What such events bring, by name.</summary>
    public IDictionary<string, TemporaryCurrency> Currencies => Data.Currencies;

    /// <summary>In seconds.</summary>
    public long GetRemainingTime() => ActiveEvent is { } running ? (long)running.EndsAt - Clock.Now() : 0;

    /// <summary>How much of everything that the event asks for the player has.</summary>
    public (int Collected, int Required) GetTotalPlayerProgress()
    {
        var tasks = ActiveEvent?.PlayerCrateEventTasks ?? [];
        return ((int)tasks.Sum(static task => task.CollectedAmount), (int)tasks.Sum(static task => task.RequiredAmount));
    }
}
