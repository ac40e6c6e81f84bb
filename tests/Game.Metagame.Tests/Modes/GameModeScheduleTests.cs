using Game.Metagame.Modes;
using Protos;

namespace Game.Metagame.Tests.Modes;

public sealed class GameModeScheduleTests : CacheTest
{
    private const int Hour = 3600;

    public GameModeScheduleTests()
    {
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague { TrophiesMin = 100 }]);
        Config.ConfigGameMode = new ConfigGameMode
        {
            LastChanceInSeconds = 300,
            Slots =
            {
                new GameModeSlot { Key = "a", StartDate = Now, GameModes = { new DataGameMode { Key = "solo" } } },
                new GameModeSlot { Key = "b", StartDate = Now, GameModeDuration = Hour, GameModes = { new DataGameMode { Key = "duo" }, new DataGameMode { Key = "trio" } }, Requirements = new GameModeRequirements { MinLeague = 1 } },
            },
        };
    }

    [Fact]
    public void Slots_tell_what_is_new_and_what_ends_soon()
    {
        Caches.PlayerCache.UpdateCache(new DataPlayer());
        var schedule = new GameModeSchedule();
        var (solo, team) = (schedule.Slots[0], schedule.Slots[1]);

        // A new player has only the modes that are always open.
        Assert.Equal((null, null, null, TimeSpan.FromHours(1)), (schedule.GetGameModeTag(solo), schedule.GetGameModeCountdown(solo), schedule.GetGameModeTag(team), schedule.GetGameModeCountdown(team)));
        Assert.Equal((false, true), (schedule.IsLocked(solo), schedule.IsLocked(team)));

        Caches.PlayerCache.UpdateCache(new DataPlayer { Trophies = 100 });
        Assert.Equal((GameModeTag.New, false), (schedule.GetGameModeTag(team), schedule.IsLocked(team)));
        schedule.SeeGameMode(team);
        Assert.Equal((null, null), (schedule.GetGameModeTag(solo), schedule.GetGameModeTag(team)));

        Wait(Hour - 300);
        Assert.Equal(GameModeTag.LastChance, schedule.GetGameModeTag(team));
        Wait(300);
        Assert.Equal((null, GameModeTag.New), (schedule.GetGameModeTag(solo), schedule.GetGameModeTag(team)));
    }
}
