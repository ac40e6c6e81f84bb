/*
 * Registers itself with the debug console on construction and answers its commands until disposed.
 * Tutorial commands hand a function to Complete, which awaits it and restarts the game only on
 * success. The setup commands pass through Unlock first, which records the chosen mode in
 * App.UnlockMode and then takes the same path.
 */
using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Metagame.Tutorials;
using Game.Platform.Cheats;
using Game.Platform.Preferences;
using Game.Screens.Startup;

namespace Game.Screens.Cheats;

/// <summary>Lets developers skip or restart the tutorial, as long as the account is not on a server.</summary>
internal sealed partial class OfflineCheats : IDisposable
{
    [Dependency] private partial DebugConsole Console { get; }
    [Dependency] private partial IAppDelegate App { get; }
    [Dependency] private partial MetagamePlayerClient Client { get; }
    [Dependency] private partial Player Player { get; }
    [Dependency] private partial PreferenceStore Preferences { get; }

    private readonly IDisposable _answers;

    public OfflineCheats() => _answers = Console.Listen(this);

    public void Dispose() => _answers.Dispose();

    [Answers] private Task CompleteSingleBaseTutorialStep() => Complete("CompleteTutorialStep", Client.CompleteTutorialStep);
    [Answers] private Task CompleteBaseTutorial() => Complete("CompleteBaseTutorial", Client.CompleteTutorial);
    [Answers] private Task CompleteTutorial() => Complete("CompleteTutorial", OnboardingCheats.CompleteTutorial);

    [Answers("Setup")]
    private Task SetupPlaytest()
    {
        // Set before the tutorial completes, because success restarts the game.
        PlayerPreferences.SetupPlaytest(true);
        return CompleteTutorial();
    }

    [Answers]
    private void ResetPlayer()
    {
        Player.Reset();
        LocalTutorialPlayer.ResetPlayer(Player);
        Preferences.DeleteAll(static _ => true);
        // Stores the deletion before the restart, so that the next start does not find the old
        // preferences.
        Preferences.Save();
        App.RestartGame();
    }

    /// <summary>
    /// Unlike ResetPlayer, this leaves the preferences and the local tutorial state alone and does
    /// not restart.
    /// </summary>
    [Answers] private void ResetPlayerToken() => Player.Reset();
    [Answers] private void ResetPlayerBackup() => Player.Backup.Reset();

    [Answers("UnlockEverything")] private void FullUnlock() => Unlock(UnlockMode.UnlockFull);
    /// <summary>
    /// The text in the attribute matches the button in QaOptions; the method name and the mode say
    /// level 1 instead.
    /// </summary>
    [Answers("Lv3SoloSetup")] private void Lv1SoloSetup() => Unlock(UnlockMode.Lvl1Solo);
    [Answers("Lv3TeamSetup")] private void Lv1TeamSetup() => Unlock(UnlockMode.Lvl1Team);
    [Answers] private void MidLevelSetup() => Unlock(UnlockMode.MidLevel);
    [Answers] private void HighLevelSetup() => Unlock(UnlockMode.HighLevel);

    /// <summary>Skips the tutorial. <see cref="AccountCheats"/> unlocks the rest on the server of accounts.</summary>
    private void Unlock(UnlockMode mode)
    {
        // The first choice wins: MidLevelSetup after UnlockEverything does nothing while the mode
        // is still set.
        if (App.UnlockMode != UnlockMode.None)
            return;

        App.UnlockMode = mode;
        CompleteTutorial().Forget();
    }

    private async Task Complete(string what, Func<Task> complete)
    {
        try
        {
            await complete();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // A failed request or a cancellation is logged and leaves the game running; other
            // exceptions reach the caller through the task.
            Log.Error($"Failed to {what}. Message: {failure.Message}");
            return;
        }

        App.RestartGame();
    }
}
