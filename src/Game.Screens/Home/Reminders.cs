using Game.Account.Chests;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Startup;

namespace Game.Screens.Home;

/// <summary>Reminds players before a match of unused rewards, and leads them there if they want.</summary>
internal sealed partial class Reminders
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IMenuHints Hints { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial HomeCalls Calls { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly HomeChests _chests = new();

    /// <returns>Whether the player has followed the reminder, so that no match begins.</returns>
    public async Task<bool> Divert()
    {
        var type = Caches.GetBeforeBattleTutorialReminder();
        if (!Caches.PlayerCache.TutorialStep.IsComplete || !type.IsOnTutorialReminder || !Calls.IsTurn)
            return false;

        Calls.TakeTurn();
        return await Remind(type);
    }

    /// <summary>Shows a reminder, whether or not there is a reason for it.</summary>
    /// <inheritdoc cref="Divert"/>
    public async Task<bool> Remind(ConditionalTutorialType type)
    {
        var reminder = new Reminder(type, FindChest(type), PlayerPreferences.GetReminderAppearedOnce(type));
        Session.ReminderAppearedInThisSession = true;
        PlayerPreferences.SetReminderAppeared(type);
        var popup = await Screens.Open<ReminderPopupViewController>(reminder);
        if (popup is { IsLast: true })
            PlayerPreferences.SetReminderDisabled(type);

        if (popup is { IsAccepted: true })
        {
            await Lead(reminder);
            return true;
        }

        if (popup is { IsLast: true })
            Analytics.Send(new Cancelled($"{type}", (float)Runtime.Current.Time.RealNow));

        return false;
    }

    private async Task Lead(Reminder reminder)
    {
        if (reminder.Type == ConditionalTutorialType.ChestsSlotsFull)
        {
            // No guide here: full slots for chests are common, and the player knows how to open chests.
            await _chests.Open(reminder.Chest!);
            return;
        }

        (Session.ReminderType, Session.ConditionalTutorialStep) = (reminder.Type, 0);
        Hints.TriggerTutorial(reminder.Type);
    }

    /// <summary>The chest that the reminder concerns. Of several, the one from the highest league.</summary>
    private MetagameChest? FindChest(ConditionalTutorialType type)
    {
        var now = Caches.Clock.Now();
        return Caches.ChestCache.MatchChests.OrderByDescending(static chest => chest.League).FirstOrDefault(chest => type switch
        {
            ConditionalTutorialType.PendingChestUnlock => chest.IsLocked,
            ConditionalTutorialType.PendingChestOpen => chest.IsUnlocked(now),
            ConditionalTutorialType.ChestsSlotsFull => Caches.ChestCache.CanOpenMatchChest(chest.Slot),
            _ => false,
        });
    }

    /// <summary>Reports that the player has switched a reminder off.</summary>
    [AnalyticsEvent("OnboardingCancelledReminder")]
    private sealed record Cancelled(string ConditionalOnboardingCancelledName, float TimeSinceStartup);
}
