/*
 * Checks what comes between a tap on Battle! and the match: a reminder that the animal could be
 * upgraded, or the pages about med-kits. The class adds itself as an analytics logger, so the
 * screens' events land in _events, where PlayButtonAttempt shows that the player got through.
 * GoToMatch goes as far as the tap on Battle!, so a test must set its preferences and trophies
 * before calling it. The two med-kit tests take these steps themselves, since GoToMatch marks the
 * med-kit introduction as seen.
 */
using Engine.Ui;
using Game.Account.Modes;
using Game.Account.Teams;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Events;
using Game.Screens.Help;
using Game.Screens.Home;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Home;

public sealed class RemindersTests : ScreenTest, IAnalyticsLogger
{
    /// <summary>
    /// xUnit creates a new instance for each test, so this holds the events of one test, in the
    /// order of logging.
    /// </summary>
    private readonly List<string> _events = [];
    /// <summary>
    /// Stays empty until a play attempt is logged, so a test that never gets to play fails its
    /// comparison with "Event".
    /// </summary>
    private string _played = "";

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        _events.Add(eventId);
        if (eventId == "PlayButtonAttempt")
            _played = parameters["gameMode"];
    }

    [Fact]
    public void Whoever_goes_to_a_match_hears_what_he_could_do_first_until_he_has_done_it()
    {
        GoToMatch();
        On<ReminderPopupViewController>();
        See("Your fox could be stronger in the next match!");
        var fox = Runtime.Get<MetagameCacheCollection>().InventoryCache.GetSelectedCharacter()!;
        See("Upgrade", $"{fox.LevelForUI}", $"{fox.CurrentAmountOfTokens}/{fox.AmountOfTokensToUpgrade}");
        // The first reminder does not offer this button. The next test sets
        // ReminderAppearedOnce_CharUpgrade beforehand, and can then tap it.
        Assert.False(Shows("last"));
        Tap("accept");
        Wait(1);
        See("Let's have a look at your fox!");
        // Accepting leads to the upgrade lesson in place of the match, and Battle! stays blocked
        // meanwhile.
        Assert.DoesNotContain("PlayButtonAttempt", _events);
        Assert.False(CanTap("Battle!"));
        Assert.True(PlayerPreferences.GetInt("CanShowReminder_CharUpgrade", 1) == 1);
        Tap("animals");
        // Order and count matter here: one begin and one step, and no end yet.
        Assert.Equal(["OnboardingConditionalBegin", "ConditionalOnboardingStep"], _events.Where(static name => name.Contains("Conditional")));
    }

    [Fact]
    public void Whoever_closes_a_reminder_plays_and_may_want_no_more_of_them()
    {
        PlayerPreferences.SetInt("ReminderAppearedOnce_CharUpgrade", 1);
        GoToMatch();
        On<ReminderPopupViewController>();
        Tap("last");
        Tap("play");
        Assert.Contains("PlayButtonAttempt", _events);
        // A missing key would read as 1, so 0 proves that the tap on "last" was stored.
        Assert.Equal(0, PlayerPreferences.GetInt("CanShowReminder_CharUpgrade", 1));
    }

    [Fact]
    public void Nobody_stands_between_a_newcomer_and_his_next_match()
    {
        (Account.Player.Data.MaxTrophies, PlayerPreferences.NumberOfMatchesPlayed) = (120, 5);
        GoToMatch();
        Assert.Contains("PlayButtonAttempt", _events);
    }

    [Fact]
    public void Whoever_reads_about_medkits_first_still_plays_the_event_that_he_has_chosen()
    {
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Open<MainMenuController>();
        EventSamples.BeginSpecialEvent(Account);
        (Account.Player.Data.EventEnergy, Account.Player.Data.MaxTrophies) = (new EventEnergy { CurrentEvent = "special-1", Amount = 4 }, 600);
        Account.Player.Touch();
        Hear(ITeams.Updated, new Team { Id = "k7m2q", GameMode = "solo", Members = { new TeamMember { Id = "ann", Name = "Ann", ActiveChar = "cat" } } });
        Runtime.Get<MetagameCacheCollection>().TeamCache.ChangeGameMode(GameModeType.Event, "default");
        Wait(0.5);
        Tap("Battle!");
        On<GenericCarouselPopupViewController>();
        // Which button counts is decided anew after each wait: "next" as long as "last" is not
        // shown.
        for (var page = 0; page < 3; page++)
        {
            Wait(4);
            Tap(Shows("last") ? "last" : "next");
        }

        // The team came with the mode solo, and the event was chosen after that. Reading the pages
        // must not lose this choice.
        Assert.Equal("Event", _played);
    }

    [Fact]
    public void Whoever_does_not_want_to_read_about_medkits_plays_and_hears_no_more_of_them()
    {
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Open<MainMenuController>();
        Account.Player.Data.MaxTrophies = 600;
        Account.Player.Touch();
        Hear(ITeams.Updated, new Team { Id = "k7m2q", GameMode = "solo", Members = { new TeamMember { Id = "ann", Name = "Ann", ActiveChar = "cat" } } });
        Tap("Battle!");
        On<GenericCarouselPopupViewController>();
        GoBack();
        Assert.Contains("PlayButtonAttempt", _events);
        Assert.False(Runtime.Get<MetagameCacheCollection>().ItemCache.ShouldShowHealthKitIntroduction);
    }

    private void GoToMatch()
    {
        Runtime.Get<GameAnalytics>().AddLogger(this);
        // Otherwise the med-kit pages could answer the tap on Battle! in place of a reminder.
        PlayerPreferences.HasSeenHealthKitIntroduction = true;
        Open<MainMenuController>();
        Hear(ITeams.Updated, new Team { Id = "k7m2q", GameMode = "solo", Members = { new TeamMember { Id = "ann", Name = "Ann", ActiveChar = "cat" } } });
        Tap("Battle!");
    }
}
