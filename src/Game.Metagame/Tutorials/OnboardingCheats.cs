using Game.Account.Tutorials;
using Game.Metagame.Players;
using Game.Platform.Preferences;

namespace Game.Metagame.Tutorials;

/// <summary>Shortcuts for whoever knows the game.</summary>
public static partial class OnboardingCheats
{
    [Dependency] private static partial MetagamePlayerClient Player { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }

    /// <summary>Ends the tutorial, and all reminders of the menus.</summary>
    /// <exception cref="Game.Account.Routes.RequestException">The server refused; the reminders are off all the same.</exception>
    public static Task CompleteTutorial()
    {
        PlayerPreferences.DisableAllReminders();
        Session.ReminderType = ConditionalTutorialType.None;
        return Player.CompleteTutorial();
    }
}
