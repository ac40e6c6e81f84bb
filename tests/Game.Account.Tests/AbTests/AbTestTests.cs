/*
 * Checks how an account settles its A/B test groups: a group stored in the account's own data
 * replaces the configured default, and helpers then read that string. xUnit builds a new instance
 * for each case, so groups added in one case do not reach another.
 */
using Game.Account.AbTests;
using Game.Account.Configuration;
using Protos;

namespace Game.Account.Tests.AbTests;

public sealed class AbTestTests
{
    private readonly PlayerAccount _account = new(new MetagameConfigCollection(
        new ConfigGameInfo { ConfigAbTests = new ConfigAbTests { Defaults = { ["blast_enabled"] = "true", ["game_slots"] = "night" } } }, now: 0));

    [Fact]
    public void The_servers_word_counts_more_than_the_configuration()
    {
        Assert.True(_account.IsBlastEnabled);

        // An empty group still replaces the default: the flag turns off and the slots become
        // "default" rather than "night".
        _account.AbTests.Data.Groups.Add("blast_enabled", "");
        _account.AbTests.Data.Groups.Add("game_slots", "");

        Assert.False(_account.IsBlastEnabled);
        Assert.Equal("default", _account.GetGameSlotsAbGroup());
    }

    [Theory]
    [InlineData("TRUE", true, "group_a")]
    [InlineData("true", true, "group_b")]
    [InlineData("yes", false, "group_a")]
    public void Features_take_any_case_and_the_trophy_road_does_not(string group, bool isOn, string road)
    {
        // "TRUE" switches the feature on but is not matched as a road, which stays "group_a".
        _account.AbTests.Data.Groups.Add("trophy_road_revamp", group);

        Assert.Equal((isOn, road), (_account.IsAbTestFeatureOn("trophy_road_revamp"), _account.GetTrophyRoadRevampGroup()));
    }

    [Theory]
    [InlineData("", "", false)]
    [InlineData("", "group_b", true)]
    [InlineData("Group_A", "group_b", false)]
    [InlineData("group_b", "group_a", true)]
    public void The_newer_test_of_the_battle_pass_counts_first(string newer, string older, bool isByLeague)
    {
        // Only an empty newer group lets the older one decide, so "Group_A" beats an older
        // "group_b".
        _account.AbTests.Data.Groups.Add("new_battle_pass_by_league", newer);
        _account.AbTests.Data.Groups.Add("battle_pass_by_league", older);

        Assert.Equal(isByLeague, _account.IsBattlePassByLeague());
    }
}
