using Game.Account.Leagues;
using Protos;

namespace Game.Account.Modes;

/// <summary>The game modes that can be played, where and when the play menu offers them, and what they are worth.</summary>
public sealed class MetagameGameModeConfig
{
    public const string SlotsDefault = "default";

    /// <summary>Looks through the slots of all groups.</summary>
    public const string SlotsAny = "any";

    private readonly OrderedDictionary<string, List<MetagameGameModeSlot>> _slots = [];
    private ConfigGameMode _config = new();
    private MetagameLeagueConfig? _leagues;
    private (long StartsAt, int Seconds) _event;

    /// <summary>How close to its end a mode is the player's last chance.</summary>
    public int LastChanceInSeconds => _config.LastChanceInSeconds;

    /// <param name="events">Adds a slot for live events, if there are any.</param>
    /// <param name="now">Unix seconds.</param>
    /// <param name="leagues">Tells the trophies that slots ask for.</param>
    public void UpdateConfig(ConfigGameMode config, ConfigEvents? events = null, long now = 0, MetagameLeagueConfig? leagues = null)
    {
        (_config, _leagues) = (config, leagues);
        _slots.Clear();
        _slots.Add(SlotsDefault, Prepare(config.Slots, events, now));
        foreach (var (group, slots) in config.AbTests)
            _slots[group] = Prepare(slots.Slots, events, now);
    }

    /// <summary>Opens the slot of live events for as long as the special event runs, and for no longer.</summary>
    /// <param name="startsAt">Unix seconds.</param>
    /// <param name="seconds">0 while there is no such event.</param>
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

    /// <summary>The slots of a group of players; those of everybody for an unknown one.</summary>
    public IReadOnlyList<MetagameGameModeSlot> GetSlots(string? group) =>
        _slots.TryGetValue(group ?? SlotsDefault, out var slots) ? slots : _slots.GetValueOrDefault(SlotsDefault, []);

    /// <summary>The slot that offers a mode; the first one for an unknown mode.</summary>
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

    /// <summary>The places between which a match stops bringing trophies and begins to cost some: twice the same where it does neither, -1 when every place brings some.</summary>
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

    /// <summary>The worst place for which a match of a mode changes trophies.</summary>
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

    /// <summary>Events never come back by themselves.</summary>
    private MetagameGameModeSlot ScheduleEvent(MetagameGameModeSlot slot)
    {
        var spec = slot.Slot.Clone();
        (spec.StartDate, spec.GameModeDuration) = (_event.StartsAt, _event.Seconds);
        spec.Cycle = new GameModeSlotCycle { Interval = MetagameGameModeSlot.Infinity, Duration = _event.Seconds };
        return slot with { Slot = spec };
    }

    /// <summary>Played like the first mode.</summary>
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
