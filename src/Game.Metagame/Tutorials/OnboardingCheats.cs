using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame.Players;
using Game.Platform.Preferences;

namespace Game.Metagame.Tutorials;

/// <summary>Shortcuts for players who know the game already.</summary>
public static partial class OnboardingCheats
{
    [Dependency] private static partial MetagamePlayerClient Player { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }

    /// <summary>Completes the tutorial and disables all reminders in the menus.</summary>
    /// <exception cref="RequestException">The server refused. The reminders are disabled nevertheless.</exception>
    public static Task CompleteTutorial()
    {
        PlayerPreferences.DisableAllReminders();
        Session.ReminderType = ConditionalTutorialType.None;
        return Player.CompleteTutorial();
    }

    /// <summary>Skips the tutorial. If the server refuses, the tutorial continues and <paramref name="followUp"/> is not called.</summary>
    /// <returns>Whether the tutorial is complete.</returns>
    public static async Task<bool> Skip(Action? followUp)
    {
        try
        {
            await CompleteTutorial();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Error($"Failed to CompleteTutorial. Message: {failure.Message}");
            return false;
        }

        followUp?.Invoke();
        return true;
    }
}
