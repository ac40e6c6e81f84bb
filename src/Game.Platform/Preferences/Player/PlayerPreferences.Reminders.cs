using Game.Account.Tutorials;

namespace Game.Platform.Preferences;

/// <summary>Tutorials of the menus, and the reminders that lead to them.</summary>
public static partial class PlayerPreferences
{
    private const int ReminderPauseSeconds = 24 * 60 * 60;

    /// <summary>At most once a day, once a run of the game, and not before another match.</summary>
    public static bool GetCanShowReminder(ConditionalTutorialType type) =>
        (IsUrgent(type) || !IsResting(type)) && IsSet($"CanShowReminder_{type}", defaultValue: true);

    public static void SetReminderDisabled(ConditionalTutorialType type) => SetFlag($"CanShowReminder_{type}", false);

    public static void DisableAllReminders()
    {
        foreach (var type in Enum.GetValues<ConditionalTutorialType>())
            SetReminderDisabled(type);
    }

    public static bool GetReminderAppearedOnce(ConditionalTutorialType type) => IsSet($"ReminderAppearedOnce_{type}");

    public static void SetReminderAppeared(ConditionalTutorialType type)
    {
        SetFlag($"ReminderAppearedOnce_{type}", true);
        SetInt("ReminderAppearedBattleCount", NumberOfMatchesPlayed);
        SetIntWithTTL($"IsOnCooldownForReminder_{type}", ReminderPauseSeconds, 1);
    }

    public static int OnboardingInteractionId() => GetInt("ConditionalOnboardingInteractionId", 0);

    public static void IncrementConditionalOnboardingInteractionId() => SetInt("ConditionalOnboardingInteractionId", OnboardingInteractionId() + 1);

    public static bool CheckPrimalInstinctWasShownBefore(string primalInstinctId) => Seen.PrimalInstincts.Contains(primalInstinctId);

    public static void SetPrimalInstinctAsShown(string primalInstinctId)
    {
        Seen.PrimalInstincts.Add(primalInstinctId);
        SetString(PrimalInstinctsKey, string.Join(',', Seen.PrimalInstincts));
    }

    private static bool IsUrgent(ConditionalTutorialType type) => type is
        ConditionalTutorialType.FirstItem or ConditionalTutorialType.FirstWeaponAttribute
        or ConditionalTutorialType.WeaponPointsAvailable or ConditionalTutorialType.WeaponPointsAvailable2d;

    private static bool IsResting(ConditionalTutorialType type) =>
        GetIntWithTTL($"IsOnCooldownForReminder_{type}", -1) != -1
        || PlayerPreferencesVolatile.ReminderAppearedInThisSession
        || GetInt("ReminderAppearedBattleCount", -1) == NumberOfMatchesPlayed;
}
