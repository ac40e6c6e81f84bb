using Engine.Ui;
using Game.Account.Items;
using Game.Account.Teams;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Characters;
using Game.Screens.Home;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Home;

public sealed class RemindersTests : ScreenTest, IAnalyticsLogger
{
    private readonly List<string> _events = [];
    private readonly List<string> _learnt = [];

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        _events.Add(eventId);
        if (parameters.TryGetValue("conditionalOnboardingEndName", out var learnt))
            _learnt.Add(learnt);
    }

    [Fact]
    public void Whoever_goes_to_a_match_hears_once_what_he_could_do_first()
    {
        GoToMatch();
        See("Fox could be stronger in the next match!");
        Assert.False(Shows("last"));
        Tap("accept");
        On<CharacterStatsSideBarViewController>();
        See("Level 2");
        Assert.DoesNotContain("PlayButtonAttempt", _events);
        GoBack();
        On<MainMenuController>();
        Assert.False(PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.CharUpgrade));
        Assert.Equal(["OnboardingConditionalBegin", "ConditionalOnboardingStep", "OnboardingConditionalEnd"], _events.Where(static name => name.Contains("Conditional")));
        Tap("Battle!");
        Assert.Contains("PlayButtonAttempt", _events);
    }

    [Fact]
    public void Whoever_closes_a_reminder_plays_and_may_want_no_more_of_them()
    {
        PlayerPreferences.SetInt("ReminderAppearedOnce_CharUpgrade", 1);
        GoToMatch();
        Tap("last");
        GoBack();
        Assert.Contains("PlayButtonAttempt", _events);
        Assert.Equal(0, PlayerPreferences.GetInt("CanShowReminder_CharUpgrade", 1));
    }

    [Fact]
    public void A_reminder_can_lead_to_a_lesson()
    {
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.CharUpgrade);
        GoToMatch(() =>
        {
            CharacterSamples.Furnish(Account);
            ItemRules.Earn(Account, "trophy_belt", "cat", 1, 0);
            Account.Inventory.Touch();
        });
        Tap("accept");
        Wait(1);
        See("Your first item! Let your animal take it into battle.");
        new Finger(Runtime).Tap(Find<List>("items").GetComponentsInChildren<ItemCell>().First(static cell => cell.Key == "trophy_belt"));
        Wait(1);
        Tap("equip");
        GoBack();
        GoBack();
        On<MainMenuController>();
        Assert.Equal(["FirstItem", "ItemEquip"], _learnt);
    }

    private void GoToMatch(Action? prepare = null)
    {
        Runtime.Get<GameAnalytics>().AddLogger(this);
        PlayerPreferences.HasSeenHealthKitIntroduction = true;
        Open<MainMenuController>();
        Hear(ITeams.Updated, new Team { Id = "k7m2q", GameMode = "solo", Members = { new TeamMember { Id = "ann", Name = "Ann", ActiveChar = "cat" } } });
        prepare?.Invoke();
        Tap("Battle!");
        On<ReminderPopupViewController>();
    }
}
