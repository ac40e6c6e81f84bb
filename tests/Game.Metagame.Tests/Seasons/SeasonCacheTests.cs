using Game.Account.Seasons;
using Protos;

namespace Game.Metagame.Tests.Seasons;

public sealed class SeasonCacheTests : CacheTest
{
    private const int Day = 24 * 3600;

    public SeasonCacheTests() => Config.ConfigSeason = new ConfigSeason { FirstSeasonTimestamp = (ulong)Now, SeasonDurationSeconds = Day, TrophyResetThreshold = 500 };

    [Fact]
    public void Observers_hear_when_the_season_is_over()
    {
        var told = 0;
        SeasonRules.Join(Account, Now);
        Caches.SeasonCache.AddCacheObserverCallback(_ => told++);

        Wait(Day - 1);
        Assert.Equal((0, false, 1), (told, Caches.SeasonCache.SeasonEnds, Caches.SeasonCache.GetRemainingTimeInSeconds()));

        Wait(1);
        Assert.Equal((1, true, Day), (told, Caches.SeasonCache.SeasonEnds, Caches.SeasonCache.GetRemainingTimeInSeconds()));
    }

    [Fact]
    public void The_new_season_includes_the_match_that_ended_with_the_old_one()
    {
        SeasonRules.Join(Account, Now);
        Caches.PlayerCache.UpdateCache(new DataPlayer { Trophies = 700 });

        Caches.PlayerCache.OnReceiveSeasonResetPush(new SeasonReset { Player = new PlayerSeasonReset { Season = 2, SeasonSeen = 1, Score = 510, MaxScore = 710 } });
        Assert.Equal((510, 710, -190, true), (Caches.PlayerCache.Trophies, Caches.PlayerCache.MaxTrophies, Caches.PlayerCache.TrophiesDelta, Caches.SeasonCache.WasReset));

        Wait(29);
        Caches.PlayerCache.UpdateTrophiesAndLeague(10);
        Assert.Equal(510, Caches.PlayerCache.Trophies);

        Caches.PlayerCache.UpdateTrophiesAndLeague(10);
        Assert.Equal(520, Caches.PlayerCache.Trophies);
    }

    [Fact]
    public void A_season_that_has_begun_is_new_until_the_player_has_seen_it()
    {
        Caches.SeasonCache.UpdateCache(new DataSeason { CurrentSeasonId = 3, LastAcknowledgedSeason = 2 });
        Assert.Equal((true, false), (Caches.SeasonCache.WasReset, Caches.SeasonCache.HaveSeenCurrentSeason()));

        Caches.SeasonCache.UpdateSeasonSeen();
        Assert.Equal((false, true), (Caches.SeasonCache.WasReset, Caches.SeasonCache.HaveSeenCurrentSeason()));
    }
}
