/*
 * Checks what players see when a trophy season ends: a list of their masters, or a plain message
 * if they have none. Two tests start from EndSeason, which puts the account into a new,
 * unacknowledged season and asks for the popup. The other two let a season run out while the
 * player is at home, and watch for the server's push or the client's own request.
 */
using Game.Account.Characters;
using Game.Account.Seasons;
using Game.Account.Teams;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Results;
using Game.Screens.Seasons;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Seasons;

public sealed class SeasonResetTests : ScreenTest
{
    [Fact]
    public void Masters_of_the_last_season_are_listed_once_and_lead_to_their_road()
    {
        // The values lie on both sides of the limit: 750 trophies in the last season make a
        // master, 749 do not.
        EndSeason(("cat", 1320), ("gorilla", 750), ("lion", 749));
        On<SeasonResetPopupViewController>();
        See("Fox", "1,320", "Gorilla", "750");
        Assert.DoesNotContain("749", Texts);
        Tap("rewards");
        On<ProgressionViewController>();
        See("Fox", "START");
        // Once the player has gone on to the road, the season counts as seen and the popup may not
        // come again.
        Assert.False(Runtime.Get<SeasonDelegate>().CanShowSeasonResetPopup());
        Assert.True(Runtime.Get<MetagameCacheCollection>().SeasonCache.HaveSeenCurrentSeason());
    }

    [Fact]
    public void Whoever_has_no_masters_hears_that_a_season_has_begun()
    {
        EndSeason();
        On<GenericPopupViewController>();
        See("New season");
    }

    [Fact]
    public void Whoever_is_at_home_when_the_season_ends_is_told_there()
    {
        Open<MainMenuController>();
        Hear(ITeams.Updated, new Team { Id = "k7m2q", GameMode = "solo", Members = { new TeamMember { Id = "ann" } } });
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
        // The season ends in 5 seconds, so the wait of 6 passes its end. That alone must not open
        // anything; the popup comes only with the push below.
        Account.Season.Replace(new DataSeason { CurrentSeasonId = 4, LastAcknowledgedSeason = 4, CurrentSeasonEndsAt = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 5 });
        Wait(6);
        On<MainMenuController>();

        Hear(ISeasons.Reset, new SeasonReset
        {
            Player = new PlayerSeasonReset { Season = 5, SeasonSeen = 4, Score = 240, MaxScore = 260, SeasonMaxScore = 240, League = 3 },
            Chars = { new CharacterSeasonReset { CharId = "cat", Score = 750, MaxScore = 1320, SeasonMaxScore = 750, SeasonPreviousScore = 1320 } },
        });
        Wait(1);
        On<SeasonResetPopupViewController>();
        See("Fox", "1,320");
    }

    [Fact]
    public void Players_at_home_do_not_all_ask_for_the_new_season_when_the_old_one_ends()
    {
        var requests = 0;
        Open<MainMenuController>();
        Answer("metagame.playerHandler.processSeasonResetAsync", _ =>
        {
            requests++;
            return new DefaultAnswer();
        });
        Account.Season.Replace(new DataSeason { CurrentSeasonId = 4, LastAcknowledgedSeason = 4, CurrentSeasonEndsAt = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 5 });
        // One second after the end, no request may have been sent yet.
        Wait(6);
        Assert.Equal(0, requests);
        // The clock jumps 110 seconds ahead and the last 10 are played in frames. The request thus
        // has to come between 1 and 121 seconds after the end.
        Wait(120);
        Assert.NotEqual(0, requests);
    }

    /// <summary>
    /// Takes the trophies that each animal had in the last season. It leaves the resulting popup
    /// open without checking its kind, which is up to the caller.
    /// </summary>
    private void EndSeason(params (string Id, uint Trophies)[] before)
    {
        Open<MainMenuController>();

        // The player has no team mates, who would delay the popups.
        Hear(ITeams.Updated, new Team { Id = "k7m2q", GameMode = "solo", Members = { new TeamMember { Id = "ann" } } });
        foreach (var (id, trophies) in before)
        {
            CharacterRules.Earn(Account, id, 1);
            var animal = CharacterRules.Find(Account, id)!;
            (animal.SeasonPreviousTrophies, animal.Trophies) = (trophies, 750);
        }

        Account.Inventory.Touch();
        // Season 5 with only season 4 acknowledged makes the reset news to the player. The end
        // lies 1000 seconds ahead, so that it cannot come during the test.
        Account.Season.Replace(new DataSeason { CurrentSeasonId = 5, LastAcknowledgedSeason = 4, CurrentSeasonEndsAt = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 1000 });
        // This first attempt must leave the player at home, because the trophy road tutorial is
        // still due. The second one succeeds once its reminder is disabled.
        Runtime.Get<SeasonDelegate>().ShowSeasonResetPopup().Forget();
        Wait(1);
        On<MainMenuController>();

        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
        Runtime.Get<SeasonDelegate>().ShowSeasonResetPopup().Forget();
        Wait(1);
    }
}
