/*
 * Checks which ad reward road is active at a given time, how many of its ads count as watched, and
 * how far ads shorten the opening of a chest. The accounts get both settings through A/B test
 * defaults: one names the road specification, the other holds JSON.
 */
using Game.Account.Ads;
using Game.Account.Configuration;
using Protos;

namespace Game.Account.Tests.Ads;

public sealed class AdsRoadTests
{
    private const long Start = 1_000_000;

    /// <summary>
    /// One round lasts 3600 + 7200 = 10,800 seconds. At 10,000 the second road, begun at 3600, has
    /// 800 left, and at 10,800 the first begins anew.
    /// </summary>
    private readonly AdsConfigSpec _spec = new()
    {
        FirstTimestamp = Start,
        CyclicRoads = { new AdsRewardRoadSpec { Duration = 3600, AdsRewards = { new AdsReward() } }, new AdsRewardRoadSpec { Duration = 7200, AdsRewards = { new AdsReward(), new AdsReward() } } },
    };

    [Theory]
    [InlineData(0, 1, 0, 3600)]
    [InlineData(3599, 1, 0, 1)]
    [InlineData(10_000, 2, 3600, 800)]
    [InlineData(10_800, 1, 10_800, 3600)]
    public void Roads_take_turns(long after, int rewards, long startsAfter, long remaining)
    {
        var road = _spec.GetActiveRoad(Start + after)!;

        Assert.Equal((rewards, Start + startsAfter, remaining), (road.GetWatchedAdsLimit(), road.StartsAt, road.GetRemainingTime(Start + after)));
    }

    [Fact]
    public void The_ads_of_an_earlier_road_do_not_count()
    {
        var account = Open("");
        // The one ad fills the first road's limit of 1 up to second 3599. At 3600 the second road
        // starts from 0 of 2.
        AdsRules.SetWatched(account, 1, Start + 3500);

        Assert.Equal((1, false), (AdsRules.GetWatched(account, Start + 3599), AdsRules.CanWatch(account, Start + 3599)));
        Assert.Equal((0, true), (AdsRules.GetWatched(account, Start + 3600), AdsRules.CanWatch(account, Start + 3600)));
    }

    /// <summary>
    /// A chest without an entry, an unexpected JSON shape and text that is not JSON give zeros
    /// instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("""{"MaxAdsPerCrate": {"AdsDefault": {"GoldCrate": 2}}, "Minutes": {"AdsDefault": {"GoldCrate": 30}}}""", "chest_3", 2, 30)]
    [InlineData("""{"MaxAdsPerCrate": {"AdsDefault": {"GoldCrate": 2}}, "Minutes": {"AdsDefault": {"GoldCrate": 30}}}""", "chest_1", 0, 0)]
    [InlineData("""{"MaxAdsPerCrate": {"AdsDefault": 4}, "Minutes": []}""", "chest_3", 0, 0)]
    [InlineData("not json", "chest_3", 0, 0)]
    public void Settings_say_how_much_ads_help_with_a_chest(string settings, string type, int ads, int minutes)
    {
        var account = Open(settings);

        Assert.Equal((ads, minutes), (CrateAdRules.GetMaxAds(account, type), CrateAdRules.GetMinutes(account, type)));
    }

    private PlayerAccount Open(string settings) => new(new MetagameConfigCollection(
        new ConfigGameInfo { ConfigAbTests = new ConfigAbTests { Defaults = { ["ads_reward_road"] = "group", ["ads_speed_up_crate"] = settings } }, ConfigAds = new ConfigAds { Specs = { ["group"] = _spec } } },
        Start));
}
