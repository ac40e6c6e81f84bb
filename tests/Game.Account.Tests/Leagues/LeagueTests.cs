/*
 * Checks how trophies decide a player's league, how match results change the trophies of player
 * and character, and which features open as a result. The field _config describes three leagues; a
 * test adjusts it first and then calls Create for an account that uses it. LeagueRules changes the
 * trophies, and FeatureRules tells what is open afterwards. With "trophy_road_revamp" on, leagues
 * no longer open features.
 */
using Game.Account.Configuration;
using Game.Account.Leagues;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Tests.Leagues;

public sealed class LeagueTests
{
    /// <summary>
    /// A league's number is its place in the list. League 1 begins at 100 trophies and league 2 at
    /// 300; the thresholds of 20 and 50 tell how far below that a player may fall and stay.
    /// </summary>
    private readonly ConfigGameInfo _config = new()
    {
        ConfigLeagues =
        {
            new ConfigLeague(),
            new ConfigLeague { TrophiesMin = 100, TrophiesThreshold = 20 },
            new ConfigLeague { TrophiesMin = 300, TrophiesThreshold = 50 },
        },
        ConfigClan = new ConfigClan { MinPlayerLeague = 1, MinLeagueToCreate = 2 },
        ConfigEvents = new ConfigEvents { MinPlayerLeague = 2 },
        ConfigTrophyRoad = new ConfigTrophyRoad
        {
            Features =
            {
                new ConfigTrophyRoadFeature { Category = "metagame", Type = "clan" },
                new ConfigTrophyRoadFeature { Category = "metagame", Type = "events" },
                new ConfigTrophyRoadFeature { Category = "game_mode", Type = "trio" },
            },
        },
        ConfigGameMode = new ConfigGameMode
        {
            Slots = { new GameModeSlot { Key = "trio", GameModes = { new DataGameMode { Key = "trio" } }, Requirements = new GameModeRequirements { MinLeague = 1 } } },
        },
    };

    /// <summary>
    /// League 1 is lost below 100 - 20 = 80: 90 - 5 = 85 keeps it, 82 - 3 = 79 does not. A heavy
    /// loss can cost two leagues at once, as 260 - 200 = 60 does, and trophies stop at zero.
    /// </summary>
    [Theory]
    [InlineData(0, 90, 15, 1)]
    [InlineData(1, 90, -5, 1)] // within the threshold
    [InlineData(1, 82, -3, 0)]
    [InlineData(1, 80, 1, 1)] // a gain never costs a league
    [InlineData(2, 260, -200, 0)]
    [InlineData(0, 5, -8, 0)]
    public void A_league_is_won_at_once_and_lost_only_well_below_it(uint league, uint trophies, int change, uint expected)
    {
        var account = Create();
        (account.Player.Data.League, account.Player.Data.Trophies) = (league, trophies);

        LeagueRules.ChangeTrophies(account, change);

        Assert.Equal((expected, Math.Max(0, (int)trophies + change)), (account.Player.Data.League, (int)account.Player.Data.Trophies));
    }

    [Fact]
    public void A_threshold_above_the_beginning_of_a_league_keeps_players_in_it()
    {
        // The limit becomes 100 - 200 = -100. Even zero trophies are above it, and the unsigned
        // numbers must not turn it into a huge one.
        _config.ConfigLeagues[1].TrophiesThreshold = 200;
        var account = Create();
        (account.Player.Data.League, account.Player.Data.Trophies) = (1, 50);

        LeagueRules.ChangeTrophies(account, -50);

        Assert.Equal(1u, account.Player.Data.League);
    }

    [Theory]
    [InlineData(1000, 520, -30, 500)]
    [InlineData(1000, 500, -30, 500)]
    [InlineData(1000, 700, -30, 670)]
    [InlineData(550, 460, -30, 450)]
    [InlineData(80, 20, -30, 0)]
    [InlineData(1000, 480, 20, 500)]
    public void Good_characters_lose_only_a_part_of_their_trophies(uint best, uint before, int change, uint after)
    {
        // A character cannot fall below its best result less 100, nor is it protected above 500: a
        // best of 1000 gives 500, a best of 550 gives 450, and a best of 80 gives 0. Gains are not
        // touched.
        _config.ConfigAbTests = new ConfigAbTests { Defaults = { ["trophy_drop_limit_enabled"] = "true", ["trophy_drop_delta"] = "100", ["trophy_drop_min_limit"] = "500" } };
        var account = Create();
        // Far from zero, so that only the character's limit can reduce the loss.
        account.Player.Data.Trophies = 5000;
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "cat", Trophies = before, MaxTrophies = best });

        LeagueRules.FinishMatch(account, "cat", change, now: 0);

        Assert.Equal(after, account.Inventory.Data.Characters[0].Trophies);
        // The player loses no more than the character does. From 520 to 500 both lose 20 instead
        // of 30, and at the limit neither loses anything.
        Assert.Equal(Math.Max((int)after - (int)before, change), (int)account.Player.Data.Trophies - 5000);
    }

    [Theory]
    [InlineData(150, 8, 16)]
    [InlineData(150, -8, -8)]
    [InlineData(230, 8, 16)] // the match began before the end
    [InlineData(2000, 8, 8)]
    public void A_promotion_multiplies_the_trophies_that_matches_bring_and_none_that_they_cost(long now, int change, int expected)
    {
        var account = Create();
        account.Player.Data.Trophies = 50;
        account.Get<LiveopsPromos>().Replace(new LiveopsPromos { TrophyMultiplierInstance = new TrophyMultiplierSpec { StartTime = 100, EndTime = 200, Multiplier = 2 } });

        // The result is the change after the promotion, so 8 becomes 16 while it applies and -8
        // stays as it is.
        Assert.Equal(expected, LeagueRules.FinishMatch(account, "cat", change, now));
        Assert.Equal(50 + expected, (int)account.Player.Data.Trophies);
    }

    [Fact]
    public void Leagues_open_features()
    {
        var account = Create();
        FeatureRules.ListAll(account);
        // "chat" is open from the start because the configuration sets no condition for it.
        Assert.Equal([false, false, false, true], Look(account));

        // 100 trophies lead to league 1, which opens the clan and the trio mode. Events wait for
        // league 2 at 300.
        LeagueRules.ChangeTrophies(account, 100);
        Assert.Equal([true, false, true, true], Look(account));

        LeagueRules.ChangeTrophies(account, 200);
        Assert.Equal([true, true, true, true], Look(account));
    }

    [Fact]
    public void On_the_newer_trophy_road_rewards_open_features()
    {
        _config.ConfigAbTests = new ConfigAbTests { Defaults = { ["trophy_road_revamp"] = "true" } };
        // Only this step carries a feature, so 150 is the clan's requirement, while events have
        // none and yield -1.
        var clan = new ConfigTrophyRoadStep { Trophies = 150, Rewards = { new Reward { Category = RewardCategory.UnlockFeature, Type = "clan" } } };
        _config.ConfigTrophyRoad.Roads.Add("group_b", new ConfigTrophyRoadSteps { Steps = { clan } });
        var account = Create();

        FeatureRules.ListAll(account);
        LeagueRules.ChangeTrophies(account, 500);

        // 500 trophies are enough for each league, yet the features stay closed until Unlock is
        // called.
        Assert.Equal([false, false, false, true], Look(account));
        Assert.Equal((150, -1), (FeatureRules.GetRequiredTrophies(account, "clan"), FeatureRules.GetRequiredTrophies(account, "events")));

        FeatureRules.Unlock(account, "clan");
        Assert.True(FeatureRules.IsUnlocked(account, "clan"));
    }

    /// <summary>
    /// The order of the answers is clan, events, trio, chat.
    /// </summary>
    private static bool[] Look(PlayerAccount account) => [.. new[] { "clan", "events", "trio", "chat" }.Select(feature => FeatureRules.IsUnlocked(account, feature))];

    private PlayerAccount Create() => new(new MetagameConfigCollection(_config, now: 0));
}
