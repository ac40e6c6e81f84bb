/*
 * Checks how MetagameTrophyRoadConfig turns configured steps into road items, and how it finds
 * what a player can claim. The constructor fills the leagues first, because UpdateConfig places
 * the steps of a road within them. Cases then pass a configuration through Take and query the
 * result: group roads through GetItems and GetItemsForLeague, the mastery road through
 * CharacterItems, RewardsToClaim and GetTrophiesInterval.
 */
using Game.Account.Leagues;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Tests.TrophyRoad;

public sealed class TrophyRoadConfigTests
{
    private static readonly Reward Gold = new() { Category = RewardCategory.Currency, Type = "soft", Amount = 10 };
    /// <summary>
    /// The type "locked" is a placeholder that the road replaces with a character named in
    /// SetupLockedChars.
    /// </summary>
    private static readonly Reward Locked = new() { Category = RewardCategory.Character, Type = "locked", Amount = 1 };

    private readonly MetagameLeagueConfig _leagues = new();
    private readonly MetagameTrophyRoadConfig _roads = new();

    /// <summary>
    /// The leagues begin at 0, 100 and 300 trophies and are known by their index, so 350 trophies
    /// lie in league 2.
    /// </summary>
    public TrophyRoadConfigTests() =>
        _leagues.UpdateConfig([new ConfigLeague(), new ConfigLeague { TrophiesMin = 100 }, new ConfigLeague { TrophiesMin = 300 }]);

    [Fact]
    public void Each_league_begins_with_an_entry_of_its_own_unless_a_reward_lies_there()
    {
        // The steps are out of order on purpose: the items must come out sorted. The step at 100
        // falls on the start of league 1 and shares its entry, while 0 and 300 get entries without
        // rewards.
        Take(new ConfigTrophyRoad { Roads = { ["group_a"] = new ConfigTrophyRoadSteps { Steps = { Step(350, Gold), Step(20, Gold), Step(100, Gold) } } } });

        Assert.Equal(
            [(0, 0, true, 0), (0, 20, false, 1), (1, 100, true, 1), (2, 300, true, 0), (2, 350, false, 1)],
            _roads.GetItems("group_a").Select(static item => (item.League, item.Trophies, item.IsLeagueReward, item.Rewards.Count)));
        // A league's own start is left out and the start of the next one is included: league 0
        // gives 20 and 100, but not 0.
        Assert.Equal([20, 100], _roads.GetItemsForLeague(0, "group_a").Select(static item => item.Trophies));
        Assert.Equal([350], _roads.GetItemsForLeague(2, "group_a").Select(static item => item.Trophies));
        Assert.Empty(_roads.GetItemsForLeague(0, "group_c"));
    }

    [Fact]
    public void Every_road_offers_both_starters_also_after_a_newer_configuration()
    {
        // Both groups hold this same object, so a replacement written into it for one group would
        // show in the other.
        var road = new ConfigTrophyRoadSteps { Steps = { Step(20, Locked), Step(50, Gold, Locked), Step(60, Gold) } };
        var config = new ConfigTrophyRoad { Roads = { ["group_a"] = road, ["group_b"] = road }, CharSteps = { Step(10, Locked), Step(20, Locked, Gold) } };
        // The names are handed out in order, fox for the first placeholder of a road and buffalo
        // for the second, starting again with each road.
        _roads.SetupLockedChars("fox", "buffalo");
        Take(config);

        foreach (var group in new[] { "group_a", "group_b" })
            Assert.Equal([("fox", true), ("buffalo", true), ("", false)], _roads.GetItems(group).Where(static item => item.Rewards.Count > 0).Select(static item => (item.NewCharId, item.WaitServerToCollect)));

        Assert.Equal([("", false), ("fox", true), ("buffalo", false)], _roads.CharacterItems.Select(static item => (item.NewCharId, item.WaitServerToCollect)));
        // The configuration passed in must stay untouched, or a later update from it would find no
        // placeholder to replace.
        Assert.Equal("locked", config.Roads["group_a"].Steps[0].Rewards[0].Type);
    }

    [Theory]
    [InlineData(250, 100, 2, 150)]
    [InlineData(120, 150, 0, 150)] // the player has lost trophies since the last claim
    [InlineData(300, 300, 0, 0)]
    [InlineData(0, 0, 0, 50)]
    public void Mastery_rewards_wait_between_the_last_claim_and_what_was_reached(int trophies, int claimed, int count, int first)
    {
        // With steps at 50, 150, 200 and 300, a player at 250 who claimed up to 100 has 150 and
        // 200 waiting. When nothing waits, the item is the next step above the trophies, as 150 is
        // for 120, or null at the end of the road, which the assertion reads as 0.
        TakeMasteryRoad();

        Assert.Equal(count, _roads.RewardsToClaim(trophies, claimed, out var item));
        Assert.Equal(first, item?.Trophies ?? 0);
    }

    [Theory]
    [InlineData(0, 0, 50)]
    [InlineData(150, 150, 200)]
    [InlineData(300, 300, int.MaxValue)]
    public void The_mastery_road_has_no_end(int claimed, int from, int to)
    {
        TakeMasteryRoad();

        // The interval runs from the last claim to the next step. Past the last step, at 300,
        // int.MaxValue stands in for the missing end.
        Assert.Equal((from, to), _roads.GetTrophiesInterval(claimed));
    }

    private static ConfigTrophyRoadStep Step(uint trophies, params Reward[] rewards) => new() { Trophies = trophies, Rewards = { rewards } };

    private void TakeMasteryRoad() => Take(new ConfigTrophyRoad { CharSteps = { Step(50, Gold), Step(150, Gold), Step(200, Gold), Step(300, Gold) } });

    private void Take(ConfigTrophyRoad config) => _roads.UpdateConfig(config, _leagues);
}
