using Game.Account.Routes;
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
    /// <exception cref="RequestException">The server refused; the reminders are off all the same.</exception>
    public static Task CompleteTutorial()
    {
        PlayerPreferences.DisableAllReminders();
        Session.ReminderType = ConditionalTutorialType.None;
        return Player.CompleteTutorial();
    }

    /// <summary>Ends the tutorial for a player who does not want it, unless the server refuses; then he plays on.</summary>
    public static async Task Skip(Action? followUp)
    {
        try
        {
            await CompleteTutorial();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Error($"Failed to CompleteTutorial. Message: {failure.Message}");
            return;
        }

        followUp?.Invoke();
    }
}
