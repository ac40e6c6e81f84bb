using Protos;

namespace Game.Metagame.Events;

/// <summary>The events that count opened chests.</summary>
public sealed class MetagamePlayerCrateEventsCache(MetagameCacheCollection caches) : MetagameCache<MetagamePlayerCrateEventsCache, GetPlayerCrateEventsAnswer>(caches)
{
    /// <summary>The running event; null if there is none.</summary>
    public PlayerCrateEvent? ActiveEvent => Data.PlayerCrateEvents.FirstOrDefault(crates => (long)crates.StartsAt <= Clock.Now() && Clock.Now() < (long)crates.EndsAt);

    /// <summary>The currencies that these events give, by name.</summary>
    public IDictionary<string, TemporaryCurrency> Currencies => Data.Currencies;

    /// <summary>The remaining time in seconds.</summary>
    public long GetRemainingTime() => ActiveEvent is { } running ? (long)running.EndsAt - Clock.Now() : 0;

    /// <summary>The amounts that the player has collected and that the event requires, summed over all tasks.</summary>
    public (int Collected, int Required) GetTotalPlayerProgress()
    {
        var tasks = ActiveEvent?.PlayerCrateEventTasks ?? [];
        return ((int)tasks.Sum(static task => task.CollectedAmount), (int)tasks.Sum(static task => task.RequiredAmount));
    }
}
