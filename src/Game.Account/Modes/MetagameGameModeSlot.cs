using Protos;

namespace Game.Account.Modes;

/// <summary>A slot of the play menu, which offers its game modes in turn. Times are in Unix seconds of the trusted clock.</summary>
/// <param name="Slot">The server's configuration, with missing durations filled in.</param>
/// <param name="MinTrophiesToUnlock">The trophies at which the slot's required league begins.</param>
public sealed record MetagameGameModeSlot(GameModeSlot Slot, int MinTrophiesToUnlock = 0)
{
    /// <summary>The duration of cycles that never end.</summary>
    public const int Infinity = int.MaxValue;

    public const string EventKey = "event";

    public string Key => Slot.Key;

    public bool Special => Slot.Special;

    public GameModeRequirements? Requirements => Slot.Requirements;

    /// <summary>True for the slot of live events, which comes after all others.</summary>
    public bool IsEventSlot => Slot.Key.Contains(EventKey, StringComparison.Ordinal);

    public DataGameMode? FindGameMode(string? key) => Slot.GameModes.FirstOrDefault(mode => string.Equals(mode.Key, key, StringComparison.OrdinalIgnoreCase));

    /// <summary>The mode at a time in the present cycle; null while the slot is closed.</summary>
    public MetagameGameMode? GetGameModeAt(long time, long now)
    {
        var start = GetStartsAt(now);
        if (time < start || time >= start + Slot.Cycle.Duration)
            return null;

        var index = Divide(time - start, Slot.GameModeDuration);
        return Turn(index, start + (long)index * Slot.GameModeDuration);
    }

    public MetagameGameMode? GetActiveGameMode(long now) => GetGameModeAt(now, now);

    public MetagameGameMode GetActiveOrNextGameMode(long now) => GetActiveGameMode(now) ?? GetNextGameMode(now);

    public MetagameGameMode? GetPreviousGameMode(long now) => GetGameModeAt(now - Slot.GameModeDuration, now);

    public MetagameGameMode GetNextGameMode(long now)
    {
        var start = GetStartsAt(now);
        if (GetActiveGameMode(now) is { } active)
        {
            return active.EndsAt == GetEndsAt(now)
                ? Turn(0, start + Slot.Cycle.Interval)
                : Turn(active.Index + 1, active.EndsAt);
        }

        return Turn(0, Slot.Key == EventKey ? Slot.StartDate : now < start ? start : start + Slot.Cycle.Interval);
    }

    public long GetStartsAt(long now) => Slot.StartDate + (long)Math.Max(0, Divide(now - Slot.StartDate, Slot.Cycle.Interval)) * Slot.Cycle.Interval;

    public long GetEndsAt(long now) => GetStartsAt(now) + Slot.Cycle.Duration;

    public long TimeUntilActiveGameModeEnds(long now) => GetActiveGameMode(now) is { } active ? active.EndsAt - now : Infinity;

    public long TimeUntilNextGameModeBegins(long now) => Math.Max(0, GetNextGameMode(now).StartsAt - now);

    public bool HasCountdown(long now) =>
        Slot.Key == EventKey || Slot.GameModes.Count > 1 || Slot.Cycle.Duration != Infinity || now < Slot.StartDate;

    public bool IsComingSoon(long now) => GetActiveGameMode(now) == null;

    public bool WillExpireAfterCurrentGameMode(long now) =>
        GetActiveGameMode(now) is { } active && HasCountdown(now) && active.EndsAt == GetEndsAt(now);

    /// <summary>True if the slot offers a live event now.</summary>
    public bool IsEvent(long now) => GetActiveGameMode(now)?.Key == EventKey;

    public bool IsLocked(int playerMaxLeague, bool isFeatureUnlocked) =>
        Requirements is { } asked && ((asked.MinLeague > 0 && playerMaxLeague < asked.MinLeague) || !isFeatureUnlocked);

    /// <summary>False for a mode that all players have from the start.</summary>
    public bool IsEverNew(long now) => Requirements != null || HasCountdown(now);

    /// <param name="lastSeen">The start of the last period that the player has seen; -1 for none.</param>
    public bool HasNewGameMode(long now, long lastSeen, int playerMaxLeague, bool isFeatureUnlocked) =>
        !IsLocked(playerMaxLeague, isFeatureUnlocked)
        && (HasCountdown(now) ? GetActiveGameMode(now) is { } active && lastSeen < active.StartsAt : lastSeen == -1);

    private MetagameGameMode Turn(int index, long startsAt) =>
        new(Slot.GameModes[index % Slot.GameModes.Count], index, startsAt, startsAt + Slot.GameModeDuration);

    /// <summary>Truncates to 32 bits, as all programs that compute this schedule do.</summary>
    private static int Divide(long span, int by) => by == 0 ? 0 : unchecked((int)span) / by;
}
