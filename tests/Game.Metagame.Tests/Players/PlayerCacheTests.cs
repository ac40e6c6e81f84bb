using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Tests.Players;

public sealed class PlayerCacheTests : CacheTest
{
    public PlayerCacheTests()
    {
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague(), new ConfigLeague { TrophiesMin = 100, TrophiesThreshold = 20 }, new ConfigLeague { TrophiesMin = 200 }]);
        Config.ConfigTrophyRoad = new ConfigTrophyRoad { Roads = { ["group_a"] = new ConfigTrophyRoadSteps { Steps = { Step(20), Step(60), Step(150), Step(200) } } } };
    }

    [Fact]
    public void Spent_gold_is_counted_on_this_device()
    {
        Caches.PlayerCache.Wallet.EarnGold(100);
        Caches.PlayerCache.Wallet.SpendGold(30);
        Caches.PlayerCache.Wallet.EarnGold(-50);

        Assert.Equal((20, 80), (Caches.PlayerCache.Gold, PlayerPreferences.SoftExpenditure));
    }

    [Fact]
    public void Screens_follow_what_a_match_has_changed()
    {
        var seen = new List<string>();
        Caches.PlayerCache.UpdateCache(new DataPlayer { Trophies = 90, SeasonMaxTrophies = 95, League = 1 });
        using var reaction = new Reaction<string>(null, () => $"{Caches.PlayerCache.Trophies} {Caches.PlayerCache.League} {Caches.PlayerCache.TrophiesDelta} {Caches.PlayerCache.SeasonMaxTrophiesDelta}", seen.Add);

        Caches.PlayerCache.UpdateTrophiesAndLeague(15);
        Caches.PlayerCache.ResetTrophiesDelta();

        Assert.Equal(["90 1 0 0", "105 2 15 10", "105 2 0 0"], seen);
        Assert.Equal((15, 105), (Caches.PlayerCache.LastTrophiesDelta, PlayerPreferences.GetMaxTrophies()));
        Assert.True(Caches.PlayerCache.HasReachedNewLeague());
        Caches.PlayerCache.SetReachedNewLeague();
        Assert.False(Caches.PlayerCache.HasReachedNewLeague());
    }

    [Fact]
    public void Whoever_falls_back_has_not_reached_a_new_league()
    {
        Caches.PlayerCache.UpdateCache(new DataPlayer { Trophies = 205, League = 3 });
        Caches.PlayerCache.SetReachedNewLeague();
        Caches.PlayerCache.UpdateTrophiesAndLeague(-60);
        Assert.Equal((2, false), (Caches.PlayerCache.League, Caches.PlayerCache.HasReachedNewLeague()));
    }

    [Fact]
    public void Rewards_of_the_road_wait_up_to_the_seasons_best()
    {
        Caches.PlayerCache.UpdateCache(new DataPlayer { Trophies = 30, SeasonMaxTrophies = 120, League = 2, TrophyRoadClaimed = 20 });
        Assert.Equal([false, true, false, false, false], Enumerable.Range(0, 5).Select(Caches.PlayerCache.IsRewardCollectible));

        // The beginning of a league is a step on the trophy road, but has no reward.
        Account.Player.Data.TrophyRoadClaimed = 60;
        Assert.False(Caches.PlayerCache.HasRewardToCollect);
    }

    [Theory]
    [InlineData(100, 150, 0, 0.5f)]
    [InlineData(175, 175, 0.75f, 0.75f)]
    [InlineData(500, 500, 1, 1)]
    public void Progress_counts_places_and_not_trophies(uint trophies, uint best, float now, float atBest)
    {
        Caches.PlayerCache.UpdateCache(new DataPlayer { Trophies = trophies, SeasonMaxTrophies = best, League = 2 });

        Assert.Equal((now, atBest), Caches.PlayerCache.ItemsPercentage());
    }

    [Theory]
    [InlineData("Player 123", 101, 0, true)]
    [InlineData("玩家", 101, 0, true)]
    [InlineData("Player123", 101, 0, false)]
    [InlineData("player 123", 100, 0, false)]
    [InlineData("player 123", 101, 60, false)]
    public void Players_with_a_name_from_the_game_are_asked_for_one_of_their_own(string name, uint trophies, int cooldown, bool isAsked)
    {
        Caches.PlayerCache.UpdateCache(new DataPlayer { Name = name, Trophies = trophies, ChangeNameAvailableAt = (ulong)(Now + cooldown - 1) });
        Assert.Equal(isAsked, Caches.PlayerCache.ShouldChangeName);

        Account.Player.Data.NameSanitized = true;
        Assert.True(Caches.PlayerCache.ShouldChangeName);
    }

    private static ConfigTrophyRoadStep Step(uint trophies) => new() { Trophies = trophies, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft" } } };
}
