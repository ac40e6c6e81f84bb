/*
 * Decides when a reminder may appear and records that it did. GetCanShowReminder combines a
 * lasting switch per type with the resting rules, and SetReminderAppeared starts the rest by
 * storing the match count and a timed pause. Primal instincts follow another path: they are looked
 * up in the cache in Seen and written back as one string.
 */
using Game.Account.Tutorials;

namespace Game.Platform.Preferences;

/// <summary>The tutorials of the menus, and the reminders that lead to them.</summary>
public static partial class PlayerPreferences
{
    private const int ReminderPauseSeconds = 24 * 60 * 60;

    /// <summary>
    /// Shared by all types, so one reminder holds back the others that are not urgent. The default
    /// of -1 matches no count, which lets a player with 0 matches get a first reminder.
    /// </summary>
    [OfPlayer("ReminderAppearedBattleCount", -1)] private static partial int MatchesAtLastReminder { get; set; }
    [OfPlayer("ConditionalOnboardingInteractionId")] private static partial int OnboardingInteraction { get; set; }
    [OfPlayer("PrimalInstinctsUnlockedKey")] private static partial string PrimalInstincts { get; set; }

    /// <summary>Whether a reminder may appear: at most once a day and once a run, and only after another match.</summary>
    public static bool GetCanShowReminder(ConditionalTutorialType type) => (IsUrgent(type) || !IsResting(type)) && GetFlag(CanShowReminder(type), true);

    /// <summary>
    /// Blocks urgent types too, since they skip only the resting rules.
    /// </summary>
    public static void SetReminderDisabled(ConditionalTutorialType type) => SetFlag(CanShowReminder(type), false);

    public static void DisableAllReminders()
    {
        // Each type has its own switch, which counts as on while unset, so a type added to the
        // enum later is not covered by an earlier call.
        foreach (var type in Enum.GetValues<ConditionalTutorialType>())
            SetReminderDisabled(type);
    }

    public static bool GetReminderAppearedOnce(ConditionalTutorialType type) => GetFlag(ReminderAppeared(type));

    public static void SetReminderAppeared(ConditionalTutorialType type)
    {
        SetFlag(ReminderAppeared(type), true);
        MatchesAtLastReminder = NumberOfMatchesPlayed;
        // The stored 1 only has to differ from -1, which IsResting reads as no pause.
        SetIntWithTTL(ReminderPause(type), ReminderPauseSeconds, 1);
    }

    public static int OnboardingInteractionId() => OnboardingInteraction;

    public static void IncrementConditionalOnboardingInteractionId() => OnboardingInteraction++;

    public static bool CheckPrimalInstinctWasShownBefore(string primalInstinctId) => Seen.PrimalInstincts.Contains(primalInstinctId);

    public static void SetPrimalInstinctAsShown(string primalInstinctId)
    {
        Seen.PrimalInstincts.Add(primalInstinctId);
        // Rewrites the whole set, so an id must not contain a comma.
        PrimalInstincts = string.Join(',', Seen.PrimalInstincts);
    }

    [OfPlayer("CanShowReminder_{type}")] private static partial string CanShowReminder(ConditionalTutorialType type);
    [OfPlayer("ReminderAppearedOnce_{type}")] private static partial string ReminderAppeared(ConditionalTutorialType type);
    [OfPlayer("IsOnCooldownForReminder_{type}")] private static partial string ReminderPause(ConditionalTutorialType type);

    private static bool IsUrgent(ConditionalTutorialType type) => type is
        ConditionalTutorialType.FirstItem or ConditionalTutorialType.FirstWeaponAttribute
        or ConditionalTutorialType.WeaponPointsAvailable or ConditionalTutorialType.WeaponPointsAvailable2d;

    /// <summary>
    /// Any one of the three conditions is enough: a pause of this type, a reminder in this session,
    /// or no match since the last one.
    /// </summary>
    private static bool IsResting(ConditionalTutorialType type) =>
        GetIntWithTTL(ReminderPause(type), -1, ReminderPauseSeconds) != -1 || PlayerPreferencesVolatile.ReminderAppearedInThisSession || MatchesAtLastReminder == NumberOfMatchesPlayed;
}
