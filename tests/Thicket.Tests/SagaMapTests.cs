/*
 * Plays the saga map screens against SlowServer, which delivers answers and pushes three seconds
 * after a request, so most waits are a little longer than that. A test furnishes the account and
 * opens a screen; requests sent until then are held back until Server.Begin copies the client's
 * account to the server and releases them. Changes both sides must know therefore come before
 * Begin. Apart from the home and drag tests, each ends by checking Server.Faults and comparing the
 * sections of both accounts, so a client that works out a result differently from the server
 * fails.
 */
using System.Numerics;
using Engine.Ui;
using Game.Account.SagaMaps;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Rewards;
using Game.Screens.SagaMaps;
using Game.Screens.Widgets;
using Protos;
using Finger = Game.Screens.Tests.Finger;

namespace Thicket.Tests;

/// <summary>A player travels along the saga map, with a server that needs seconds for each answer.</summary>
public sealed class SagaMapTests : SlowServerTest
{
    /// <summary>The themes of the visible islands.</summary>
    private IEnumerable<string> Islands => Runtime.Scenes.FindAll<SagaMapIsland>().Select(static island => island.Theme).Order(StringComparer.Ordinal);

    /// <summary>
    /// Read from the cache at each use, because the next season puts another map there. A map kept
    /// in a local variable would go on showing the old season.
    /// </summary>
    private SagaMap Map => Runtime.Get<MetagameCacheCollection>().SagaMapCache.Map!;

    [Fact]
    public void Matches_bring_stars_which_open_the_next_levels()
    {
        SagaMapSamples.Furnish(Account, levels: 0);
        Open<SagaMapViewController>(Account);
        Server.Begin(Account);
        Server.Report(new PlayerExitArgs { Char = "cat", RankPosition = 9, TeamSize = 1, MilesRan = 100 });
        Wait(3.5);
        Assert.Contains(Texts, static text => text.Contains("300", StringComparison.Ordinal) && text.StartsWith("Run", StringComparison.Ordinal));
        Tap("Level 1");
        On<SagaMapLevelPopupController>();
        // The first match completes no mission, so what can be claimed below comes from the second
        // one.
        Assert.False(Shows("claim"));

        // The level has one mission of each difficulty. Two of them can be completed by good matches.
        Server.Report(new PlayerExitArgs { Char = "cat", RankPosition = 2, TeamSize = 1, MilesRan = 900, MedkitsUsed = 3, Kills = { Enumerable.Range(0, 5).Select(static _ => new PlayerStatsKill { OtherCharID = "fox" }) } });
        Wait(4);
        Assert.Contains(Map.GetMissions(1), static mission => mission.CanBeClaimed);
        // Summed before the claim. It can equal Map.Stars afterwards only because the map starts
        // without stars.
        var stars = Map.GetMissions(1).Where(static mission => mission.CanBeClaimed).Sum(static mission => mission.Stars);
        TapTwice(Find<PrimaryButton>("claim"));
        WaitFor<RewardViewController>();
        Assert.Equal(stars, Map.Stars);
        Leave();
        On<SagaMapViewController>();
        // The map already holds the new stars, but the counter on the screen starts at the old
        // value and has two seconds to reach the new one.
        See($"0/{Map.TotalStars}");
        Wait(2);
        See($"{stars}/{Map.TotalStars}");
        Assert.Empty(Server.Faults);
        Assert.Empty(Server.Compare(Account));
    }

    [Fact]
    public void A_season_that_ends_before_the_player_s_eyes_leads_to_the_next_map_and_to_what_he_has_left()
    {
        var map = SagaMapSamples.Furnish(Account, levels: 2);
        // Level 3 is completed but not claimed, which leaves something to collect when the season
        // is over.
        foreach (var mission in map.GetMissions(3))
            mission.Score = mission.TargetScore;

        foreach (var level in map.Levels)
            level.MissionsGroup = "snow_fire";

        // The map ends six seconds after its creation. The preference gets the same value, so the
        // rules of this map count as read, while those of the next map, with another end, still
        // open below.
        PlayerPreferences.LastSagaMapRulesPopupShown = map.Expiration.Seconds = map.CreatedAt.Seconds + 6;
        Open<SagaMapViewController>(Account);
        Server.Begin(Account);
        Tap("Level 3");
        On<SagaMapLevelPopupController>();
        Assert.Equal(["snow", "snow"], Islands);
        Wait(7);
        On<GenericPopupViewController>();
        Tap("Got it");
        // The old levels are gone at once, and the screen stays empty until the answer with the
        // next map arrives, within the four seconds below.
        Assert.Empty(On<SagaMapViewController>().Levels);
        Wait(4);
        Assert.NotEqual("sample", Map.Id);
        On<GenericPopupViewController>();
        Tap("Collect");
        WaitFor<RewardViewController>();
        Leave();

        // Then the player reads the rules of the new map.
        On<SagaMapRulePopupController>();
        Assert.False(Map.HasUnclaimedRewardsFromPreviousSagaMap);
        Assert.Equal(["beach", "meadow"], Islands);
        Assert.Empty(Server.Faults);
        Assert.Empty(Server.Compare(Account));
    }

    [Fact]
    public void A_season_ends_after_the_player_has_seen_what_he_fetched_last()
    {
        var map = SagaMapSamples.Furnish(Account, levels: 2);
        foreach (var mission in map.GetMissions(3))
            mission.Score = mission.TargetScore;

        // The end falls between claim and answer: the claim is sent after two seconds and answered
        // after about five, while the map ends after four.
        PlayerPreferences.LastSagaMapRulesPopupShown = map.Expiration.Seconds = map.CreatedAt.Seconds + 4;
        Open<SagaMapViewController>(Account);
        Server.Begin(Account);
        Tap("Level 3");
        On<SagaMapLevelPopupController>();
        Wait(2);
        Find<PrimaryButton>("claim").Click();
        WaitFor<RewardViewController>();
        // The season is over by now, but its popup must not cover the ceremony. It appears only
        // when the player leaves the rewards.
        Wait(3);
        On<RewardViewController>();
        Leave();
        On<GenericPopupViewController>();
        Wait(1);
        Tap("Got it");
        Wait(4);
        Assert.NotEqual("sample", Map.Id);
        On<SagaMapRulePopupController>();
        GoBack();
        See($"0/{Map.TotalStars}");
        Assert.Empty(Server.Faults);
        Assert.Empty(Server.Compare(Account));
    }

    [Fact]
    public void What_waits_at_the_end_of_the_way_is_celebrated_once()
    {
        SagaMapSamples.Furnish(Account, levels: 20);
        Open<SagaMapViewController>(Account);
        Server.Begin(Account);
        // Two taps must bring a single ceremony, which Leave counts.
        TapTwice(Find<Button>("topReward"));
        WaitFor<RewardViewController>();
        Assert.Equal(1, Leave());
        On<SagaMapViewController>();
        Assert.Empty(Server.Faults);
        Assert.Empty(Server.Compare(Account));
    }

    [Fact]
    public void Home_leads_to_a_new_map_and_tells_how_it_goes()
    {
        Open<MainMenuController>();
        Server.Begin(Account);

        // The home screen sends many requests, one after the other.
        Wait(40);

        // Within a minute after a map has ended there, the screen asks for the next one. Here the server answers that this one goes on.
        var end = Map.Expiration.Seconds;
        // Only the client's copy changes, because Begin has already copied the account; the answer
        // then restores the true end. The wait covers 2 seconds to the end, up to 60 until the
        // request and 3 for the answer, 65 in all.
        Map.Expiration.Seconds = Runtime.Get<MetagameCacheCollection>().Clock.Now() + 2;
        Account.Get<SagaMap>().Touch();
        Wait(70);
        Assert.Equal(end, Map.Expiration.Seconds);
        Tap("tab");
        Tap("map");
        On<SagaMapRulePopupController>();
        foreach (var page in (string[])["Welcome to the islands", "Complete missions", "Win stars", "One stop at a time"])
        {
            See(page);
            Tap("next");
        }

        On<SagaMapViewController>();
        GoBack();
        On<MainMenuController>();
        // The rules opened on the first visit only; this time the map follows directly.
        Tap("map");
        On<SagaMapViewController>();
        Assert.Empty(Server.Faults);
    }

    [Fact]
    public void What_another_program_of_his_has_fetched_is_gone_here_as_well()
    {
        SagaMapSamples.Furnish(Account, levels: 20);
        Open<SagaMapViewController>(Account);
        Server.Begin(Account);
        See("Congratulations, it's yours!");
        // From here on the server carries out each request once for the player's other device
        // before it handles the client's own, so the claim below comes second.
        Server.Rival = Rival.Self;
        Tap("topReward");
        // The refusal arrives after three seconds. The next four leave time for one more answer,
        // after which the reward is gone here too.
        Wait(3);
        See("You already have it.");
        Wait(4);
        Assert.False(Shows("topReward"));
        Assert.Empty(Server.Faults);
        Assert.Empty(Server.Compare(Account));
    }

    [Fact]
    public void The_land_follows_a_finger_also_from_a_level()
    {
        SagaMapSamples.Furnish(Account, levels: 0);
        Open<SagaMapViewController>(Account);
        Assert.False(CanTap("Level 9"));
        // Each drag starts on a level's button. It has to move the land without counting as a tap,
        // which would open the level's popup.
        foreach (var level in (int[])[1, 3, 5])
            new Finger(Runtime).Drag(Find<Button>($"Level {level}"), Vector2.Zero, new Vector2(-300, 0), new Vector2(-550, 0), new Vector2(-550, 0));

        Wait(1);
        On<SagaMapViewController>();
        Assert.True(CanTap("Level 9"));
    }

    /// <summary>Looks at all rewards of the open ceremonies.</summary>
    /// <returns>The number of ceremonies.</returns>
    private int Leave()
    {
        // A ceremony stays on top for several clicks, so the set counts it once. Summary screens
        // are clicked away but not counted.
        var seen = new HashSet<object>();
        // At most 200 clicks, 20 seconds of the test's time, so a ceremony that doesn't close
        // fails the caller's next check instead of looping forever.
        for (var i = 0; i < 200 && Top is RewardViewController or GachaSummaryScreenViewController; i++)
        {
            if (Top is RewardViewController ceremony)
                seen.Add(ceremony);

            Find<Button>(Top is RewardViewController ? "screen" : "keep").Click();
            Wait(0.1);
        }

        return seen.Count;
    }
}
