/*
 * Feeds A/B test groups into the cache one key at a time and checks which settings come out, also
 * when a group can't be read. Take builds each update on the account's present groups, so calls in
 * one test add up. Tests that the program draws itself bypass this cache and go through a
 * LocalABTestManager, whose analytics events are recorded by Attributions.
 */
using Game.Account.AbTests;
using Game.Metagame.AbTests;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Tests.AbTests;

public sealed class AbTestCacheTests : CacheTest
{
    private MetagameRemoteAbTestCache Tests => Caches.RemoteAbTestCache;

    [Fact]
    public void Settings_travel_as_groups()
    {
        // Unreadable text has two outcomes here: the interstitial setting ends up false, while the
        // blacklist keeps "tap" from the group before "broken". Of the promoted skins, the entry
        // without a char is dropped, and "bat" gets the default skin.
        Take("ads_speed_up_crate", """{"AdsFilter": {"AndroidPlatform": true}}""");
        Take("show_interstitial_ads", "no JSON");
        Take("collections_mvp_skins", """[{"char": "cat", "skin": 2}, {"skin": 3}, {"char": "bat"}]""");
        Take("blacklisted_analytics_events", """["tap"]""");
        Take("blacklisted_analytics_events", "broken");

        Assert.Equal((true, false, true), (Tests.ShouldDisplaySpeedUpCrate(), Tests.ShouldDisplayInterstitialAd(), Tests.IsAnalyticsEventBlacklisted("tap")));
        Assert.Equal([new PromotedSkin("cat", 2), new PromotedSkin("bat")], Tests.GetCollectionsMvpSkins());
    }

    [Fact]
    public void Matches_keep_to_the_last_thresholds_that_were_numbers()
    {
        Take("connectivity_refactor_networking_avg_problem_threshold", "7");
        Take("connectivity_refactor_networking_avg_problem_enabled", "TRUE");
        // "abc" is no number, so the 7 from before stays. The switch accepts "TRUE" in capitals.
        Take("connectivity_refactor_networking_avg_problem_threshold", "abc");

        Assert.Equal((7, true), (PlayerPreferences.ConnectivityRefactorNetworkingAvgProblemThreshold, PlayerPreferences.ConnectivityRefactorNetworkingAvgProblemEnabled));
    }

    [Fact]
    public void All_tests_are_known_with_the_servers_groups_before_the_configured_ones()
    {
        // Must come before the first use of Tests, because the caches are created from Config at
        // that moment. The server's "2" then wins for "b", "a" keeps its default, and "c" is known
        // without any default. The defaults themselves must stay unchanged by this merge.
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["a"] = "1", ["b"] = "1" } };
        Take("b", "2");
        Take("c", "2");

        Assert.Equal([("a", "1"), ("b", "2"), ("c", "2")], Tests.GetAllAbTests().Select(static test => (test.Key, test.Value)).Order());
        Assert.Equal("1", Config.ConfigAbTests.Defaults["b"]);
        Assert.False(Tests.IsBlastEnabled);
    }

    [Fact]
    public void This_programs_own_tests_are_drawn_once()
    {
        var analytics = new Attributions();
        Runtime.Get<GameAnalytics>().AddLogger(analytics);
        var manager = new LocalABTestManager();
        // The shares of "color" add up to 100. Those of "incomplete" add up to 99, so it is
        // neither drawn nor described. TutorialHighlight is described, but sends no attribution.
        manager.AddTest(new LocalABTest("color", [new LocalABTest.TestGroup("red", 50), new LocalABTest.TestGroup("blue", 50)]));
        manager.AddTest(new LocalABTest("incomplete", [new LocalABTest.TestGroup("red", 99)]));
        manager.AddTest(LocalABTest.TutorialHighlight);

        manager.DrawTests();
        manager.DrawTests();

        Assert.Equal($"ABTestAttribution color {manager.GetGroup("color")}", Assert.Single(analytics.Heard));
        Assert.Equal([("color", manager.GetGroup("color")), ("TutorialHighlight", "TutorialHand")], manager.Describe().AbTests.Select(static test => (test.Name, test.Group)));
    }

    private void Take(string key, string group)
    {
        // The clone keeps the groups that the account already holds unchanged until UpdateCache
        // receives the new ones.
        var groups = Account.AbTests.Data.Clone();
        groups.Groups[key] = group;
        Tests.UpdateCache(groups);
    }

    private sealed class Attributions : IAnalyticsLogger
    {
        public List<string> Heard { get; } = [];
        public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) => Heard.Add($"{eventId} {parameters["name"]} {parameters["group"]}");
    }
}
