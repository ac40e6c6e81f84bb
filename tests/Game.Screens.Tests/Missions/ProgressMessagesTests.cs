/*
 * Checks when the main menu tells players of progress in their missions, and what such messages
 * have to wait for: an earlier message, a popup, a celebration, or buttons that are new to the
 * player. Add puts a mission into the account and Progress moves it on, before or after the menu
 * opens. The tests then look for the mission's name among the visible texts.
 */
using Game.Account.Missions;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Missions;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Leagues;
using Game.Screens.Navigation;
using Game.Screens.Prestige;
using Game.Screens.Rating;
using Protos;

namespace Game.Screens.Tests.Missions;

public sealed class ProgressMessagesTests : ScreenTest
{
    [Fact]
    public void Players_hear_of_missions_one_after_the_other_also_of_those_that_a_match_has_brought_on()
    {
        var (kills, chests) = (Add("kill_animals"), Add("open_chests"));
        // This progress comes before the menu exists, as after a match, and must still be told
        // once it opens.
        Progress(kills);
        Open<MainMenuController>(Account);
        See(kills.GetMissionNameLocalized());
        Progress(chests);
        Wait(0.5);
        // The first message still has its turn after half a second. The second follows within the
        // next 3.5.
        Assert.DoesNotContain(chests.GetMissionNameLocalized(), Texts);
        Wait(3.5);
        See(chests.GetMissionNameLocalized());
    }

    /// <summary>
    /// False opens the rating popup, true the celebration of a new prestige title.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_message_covers_a_popup_or_a_celebration(bool isCelebration)
    {
        var kills = Add("kill_animals");
        Open<MainMenuController>(Account);
        var screens = Runtime.Get<Screens>();
        (isCelebration ? (Task)screens.Open<NewPrestigeTitleAnimationViewController>(new NewPrestigeTitle(new PrestigeTier(), "lion")) : screens.Open<RatingViewController>()).Forget();
        Progress(kills);
        Wait(3);
        Assert.DoesNotContain(kills.GetMissionNameLocalized(), Texts);
        GoBack();
        // The message was held back, not lost: it appears as soon as the way is free.
        See(kills.GetMissionNameLocalized());
    }

    [Fact]
    public void No_message_covers_buttons_that_a_newcomer_sees_for_the_first_time()
    {
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        (PlayerPreferences.MatchesAtFirstHome, PlayerPreferences.NumberOfMatchesPlayed) = (3, 5);
        var kills = Add("kill_animals");
        Progress(kills);
        Open<MainMenuController>(Account);
        Wait(2);
        See("Friends");
        // After two seconds the buttons are there but the message isn't. It has come by 3.5
        // seconds.
        Assert.DoesNotContain(kills.GetMissionNameLocalized(), Texts);
        Wait(1.5);
        See(kills.GetMissionNameLocalized());
    }

    [Fact]
    public void No_message_covers_a_new_league()
    {
        (Account.Player.Data.Tutorial, Account.Player.Data.League, Account.Player.Data.Trophies) = ((uint)MetagameTutorialStepType.Complete, 1, 96);
        (PlayerPreferences.MatchesAtFirstHome, PlayerPreferences.NumberOfMatchesPlayed) = (3, 5);
        Account.Inventory.Data.Characters.Add(new DataCharacter { Id = "lion", IsUnlocked = true });
        Account.Inventory.Data.SelectedCharId = "lion";
        // Has to happen before the menu opens, so that the new league is waiting to be celebrated
        // there.
        Runtime.Get<MetagameCacheCollection>().PlayerCache.UpdateTrophiesAndLeague(12);
        var kills = Add("kill_animals");
        Progress(kills);
        Open<MainMenuController>(Account);
        WaitFor<LeagueCelebrationViewController>();
        Assert.DoesNotContain(kills.GetMissionNameLocalized(), Texts);
    }

    private MetagameMission Add(string type)
    {
        // The type serves as the id too, so a test should add each type just once.
        var mission = new Mission { Id = type, Type = type };
        Account.Missions.Data.Missions.Add(mission);
        return new MetagameMission(Account, mission);
    }

    private void Progress(MetagameMission mission)
    {
        // The score goes up before anyone is told, so listeners already find the new value.
        mission.Data.Score++;
        Account.Tell(new MissionProgressed(mission, 1, 1));
        Account.Missions.Touch();
    }
}
