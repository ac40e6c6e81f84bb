using Game.Account.Leagues;
using Game.Account.Modes;
using Protos;

namespace Game.Account.Tests.Modes;

public sealed class GameModeSlotTests
{
    private const int Hour = 3600;
    private const int Day = 24 * Hour;
    private const long Start = 1_000_000;

    private readonly MetagameGameModeConfig _modes = new();

    [Theory]
    [InlineData(5400, "duo", 1, 3600, "solo")]
    [InlineData(7300, "solo", 2, 7200, "duo")]
    public void Modes_take_turns(int after, string active, int index, int since, string next)
    {
        var slot = Take(new GameModeSlot { GameModeDuration = Hour, GameModes = { Mode("solo"), Mode("duo") } });

        var turn = slot.GetActiveGameMode(Start + after)!;

        Assert.Equal((active, index, Start + since, Start + since + Hour), (turn.Key, turn.Index, turn.StartsAt, turn.EndsAt));
        Assert.Equal((next, turn.EndsAt), (slot.GetNextGameMode(Start + after).Key, slot.GetNextGameMode(Start + after).StartsAt));
        Assert.Equal(index - 1, slot.GetPreviousGameMode(Start + after)?.Index);
    }

    [Fact]
    public void Slots_close_between_their_cycles()
    {
        var slot = Take(new GameModeSlot { Cycle = new GameModeSlotCycle { Interval = Day, Duration = 2 * Hour }, GameModes = { Mode("solo") } });

        Assert.True(slot.WillExpireAfterCurrentGameMode(Start + Day + 100));
        Assert.Equal((2 * Hour) - 100, slot.TimeUntilActiveGameModeEnds(Start + Day + 100));
        Assert.True(slot.IsComingSoon(Start + 8000));
        Assert.Equal(Day - 8000, slot.TimeUntilNextGameModeBegins(Start + 8000));
    }

    [Fact]
    public void A_slot_without_turns_counts_down_only_before_it_opens()
    {
        var slot = Take(new GameModeSlot { GameModes = { Mode("solo") } });

        Assert.Equal((null, true, Start), (slot.GetActiveGameMode(Start - 10), slot.HasCountdown(Start - 10), slot.GetNextGameMode(Start - 10).StartsAt));
        Assert.Equal(("solo", false), (slot.GetActiveGameMode(Start + 10)?.Key, slot.HasCountdown(Start + 10)));
    }

    [Theory]
    [InlineData("SOLO", "default", "a")]
    [InlineData("trio", "default", "b")]
    [InlineData("trio", "night", "c")]
    [InlineData("trio", "unknown", "b")]
    [InlineData("chess", "default", "a")]
    [InlineData("", "empty", "a")]
    public void A_mode_is_found_in_the_slots_of_the_group_or_else_in_those_of_everybody(string mode, string group, string slot)
    {
        Take(new ConfigGameMode
        {
            Slots = { Slot("b", "trio"), Slot("a", "solo"), new GameModeSlot { Key = "0 without modes" } },
            AbTests = { ["night"] = new GameModeSlots { Slots = { Slot("c", "trio") } }, ["empty"] = new GameModeSlots() },
        });

        Assert.Equal(slot, _modes.GetGameModeSlot(mode, group)?.Key);
    }

    [Fact]
    public void The_slot_of_live_events_is_open_exactly_while_one_runs()
    {
        var leagues = new MetagameLeagueConfig();
        leagues.UpdateConfig([new ConfigLeague(), new ConfigLeague { TrophiesMin = 100 }]);
        _modes.UpdateConfig(new ConfigGameMode { Slots = { Slot("solo", "solo") } }, new ConfigEvents { MinPlayerLeague = 1, FeatureUnlocked = "events" }, Start, leagues);

        Assert.Null(_modes.GetSlots(null)[^1].GetActiveGameMode(Start + 5));
        _modes.ScheduleEvent(Start + 3, 60);
        var slot = _modes.GetSlots(null)[^1];

        Assert.Equal((true, Start + 3, 100), (slot.IsEvent(Start + 5), slot.GetActiveGameMode(Start + 5)?.StartsAt, slot.MinTrophiesToUnlock));
        Assert.Equal((null, null), (slot.GetActiveGameMode(Start + 2), slot.GetActiveGameMode(Start + 64)));
        Assert.Equal((true, true, false), (slot.IsLocked(0, true), slot.IsLocked(1, false), slot.IsLocked(1, true)));
        Assert.NotEqual(slot, _modes.GetGameModeSlot("chess", null));
    }

    [Theory]
    [InlineData(50, -1, -1)]
    [InlineData(300, 2, 2)]
    [InlineData(10_000, 1, 2)]
    public void Some_place_neither_brings_nor_costs_trophies(int trophies, int lastGain, int firstLoss)
    {
        var rewards = new GameModeMatchRewards { TrophyRanges = { 0, 300, 600 }, TrophyDeltasByRange = { Row(9, 5, 1), Row(9, 0, -3), Row(9, -1, -5) } };
        Take(new ConfigGameMode { Slots = { Slot("solo", "solo") }, MatchRewards = { ["any"] = rewards }, DefaultRewardTag = "any" });
        var mode = _modes.GetGameMode("solo", null)!;
        mode.TotalTeams = 20;

        Assert.Equal((lastGain, firstLoss), _modes.GetPositionsForBreakEvenTrophiesDelta(mode, trophies));
    }

    private static DataGameMode Mode(string key) => new() { Key = key, TeamSize = 1 };

    private static GameModeSlot Slot(string key, string mode) => new() { Key = key, StartDate = Start, GameModes = { Mode(mode) } };

    private static GameModePlacementRow Row(params int[] changes) => new() { Row = { changes } };

    private MetagameGameModeSlot Take(GameModeSlot slot)
    {
        slot.StartDate = Start;
        Take(new ConfigGameMode { Slots = { slot } });
        return _modes.GetSlots(null)[0];
    }

    private void Take(ConfigGameMode config) => _modes.UpdateConfig(config);
}
