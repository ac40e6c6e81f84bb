using Game.Account.Leagues;
using Protos;

namespace Game.Account.Modes;

/// <summary>The game modes, the slots and times at which the play menu offers them, and their rewards.</summary>
public sealed class MetagameGameModeConfig
{
    public const string SlotsDefault = "default";

    /// <summary>Stands for the slots of all groups in a search.</summary>
    public const string SlotsAny = "any";

    private readonly OrderedDictionary<string, List<MetagameGameModeSlot>> _slots = [];
    private ConfigGameMode _config = new();
    private MetagameLeagueConfig? _leagues;
    private (long StartsAt, int Seconds) _event;

    /// <summary>In the last seconds before its end, a mode is marked as the player's last chance.</summary>
    public int LastChanceInSeconds => _config.LastChanceInSeconds;

    /// <param name="events">The live events' configuration, which adds a slot for them; null without live events.</param>
    /// <param name="now">Unix seconds.</param>
    /// <param name="leagues">The leagues, from which the trophies required by slots are read.</param>
    public void UpdateConfig(ConfigGameMode config, ConfigEvents? events = null, long now = 0, MetagameLeagueConfig? leagues = null)
    {
        (_config, _leagues) = (config, leagues);
        _slots.Clear();
        _slots.Add(SlotsDefault, Prepare(config.Slots, events, now));
        foreach (var (group, slots) in config.AbTests)
            _slots[group] = Prepare(slots.Slots, events, now);
    }

    /// <summary>Opens the slot of live events while the special event is running.</summary>
    /// <param name="startsAt">Unix seconds.</param>
    /// <param name="seconds">The duration; 0 if there is no such event.</param>
    public void ScheduleEvent(long startsAt, int seconds)
    {
        _event = (startsAt, seconds);
        foreach (var slots in _slots.Values)
        {
            var place = slots.FindIndex(static slot => slot.Key == MetagameGameModeSlot.EventKey);
            if (place >= 0)
                slots[place] = ScheduleEvent(slots[place]);
        }
    }

    /// <summary>The slots of an A/B group; the default slots for an unknown group.</summary>
    public IReadOnlyList<MetagameGameModeSlot> GetSlots(string? group) =>
        _slots.TryGetValue(group ?? SlotsDefault, out var slots) ? slots : _slots.GetValueOrDefault(SlotsDefault, []);

    /// <summary>The slot that offers a mode; the first slot for an unknown mode.</summary>
    public MetagameGameModeSlot? GetGameModeSlot(string? modeKey, string? group)
    {
        var slots = GetSlots(group) is { Count: > 0 } own ? own : GetSlots(SlotsDefault);
        return slots.FirstOrDefault(slot => slot.FindGameMode(modeKey) != null) ?? FallbackSlot(slots);
    }

    public MetagameGameModeSlot? FallbackGameModeSlot(string? group) => FallbackSlot(GetSlots(group));

    public MetagameGameModeSlot? FallbackTeamGameModeSlot(string? group) =>
        GetSlots(group).FirstOrDefault(static slot => !slot.IsEventSlot && slot.Slot.GameModes.Any(static mode => mode.TeamSize >= 2));

    public DataGameMode? GetGameMode(string modeKey, string? group) =>
        Find(group == SlotsAny ? _slots.Values.SelectMany(static slots => slots) : GetSlots(group), modeKey);

    public DataGameMode? GetGameMode(GameModeType mode, string? group) => GetGameMode(mode.GameModeString(), group);

    public MatchRewards GetMatchRewards(DataGameMode mode) =>
        new(
            _config.MatchRewards.TryGetValue(mode.RewardTag, out var table) || _config.MatchRewards.TryGetValue(_config.DefaultRewardTag, out table) ? table : new(),
            mode.GetGameModeType().IsDeathmatch());

    /// <summary>The last placement that gains trophies and the first that loses some. Both are
    /// the same placement if it changes nothing, and -1 if every placement gains.</summary>
    public (int LastGain, int FirstLoss) GetPositionsForBreakEvenTrophiesDelta(DataGameMode mode, int currentTrophies)
    {
        var rewards = GetMatchRewards(mode);
        for (var place = 1; place <= GetLastPossiblePosition(mode); place++)
        {
            var change = rewards.GetDeltaTrophies(place, currentTrophies);
            if (change <= 0)
                return (change == 0 ? place : place - 1, place);
        }

        return (-1, -1);
    }

    /// <summary>The lowest placement that changes trophies in a mode.</summary>
    public int GetLastPossiblePosition(DataGameMode mode) => Math.Min((int)mode.NumberOfGuards + mode.GetMaxPlayers(), GetMatchRewards(mode).Places);

    private static MetagameGameModeSlot? FallbackSlot(IEnumerable<MetagameGameModeSlot> slots) => slots.FirstOrDefault(static slot => !slot.IsEventSlot);

    private static DataGameMode? Find(IEnumerable<MetagameGameModeSlot> slots, string modeKey) =>
        slots.Select(slot => slot.FindGameMode(modeKey)).FirstOrDefault(static mode => mode != null);

    private List<MetagameGameModeSlot> Prepare(IEnumerable<GameModeSlot> slots, ConfigEvents? events, long now)
    {
        var prepared = slots.Where(static slot => slot.GameModes.Count > 0).Select(Prepare).OrderBy(static slot => slot.Key, StringComparer.Ordinal).ToList();
        if (events != null && prepared.FirstOrDefault()?.GetActiveGameMode(now) is { } model)
            prepared.Add(ScheduleEvent(Prepare(EventSlot(model.Spec, events))));

        return prepared;
    }

    private MetagameGameModeSlot Prepare(GameModeSlot configured)
    {
        var slot = configured.Clone();
        slot.Cycle ??= new GameModeSlotCycle { Interval = MetagameGameModeSlot.Infinity, Duration = MetagameGameModeSlot.Infinity };
        if (slot.GameModeDuration == 0)
            slot.GameModeDuration = slot.Cycle.Duration;

        var league = (int)(slot.Requirements?.MinLeague ?? 0);
        return new MetagameGameModeSlot(slot, (int)(_leagues?.GetConfigForId(league).TrophiesMin ?? 0));
    }

    /// <summary>Sets the time of the slot for live events, which does not repeat.</summary>
    private MetagameGameModeSlot ScheduleEvent(MetagameGameModeSlot slot)
    {
        var spec = slot.Slot.Clone();
        (spec.StartDate, spec.GameModeDuration) = (_event.StartsAt, _event.Seconds);
        spec.Cycle = new GameModeSlotCycle { Interval = MetagameGameModeSlot.Infinity, Duration = _event.Seconds };
        return slot with { Slot = spec };
    }

    /// <summary>Creates the slot for live events. Its mode has the settings of the first mode.</summary>
    private static GameModeSlot EventSlot(DataGameMode model, ConfigEvents events) => new()
    {
        Key = MetagameGameModeSlot.EventKey,
        Requirements = new GameModeRequirements { MinLeague = events.MinPlayerLeague, FeatureUnlocked = events.FeatureUnlocked },
        GameModes =
        {
            new DataGameMode
            {
                Key = MetagameGameModeSlot.EventKey,
                MinigameBlocked = model.MinigameBlocked,
                RewardTag = model.RewardTag,
                TeamSize = model.TeamSize,
                TotalTeams = model.TotalTeams,
                NumberOfGuards = model.NumberOfGuards,
            },
        },
    };
}
