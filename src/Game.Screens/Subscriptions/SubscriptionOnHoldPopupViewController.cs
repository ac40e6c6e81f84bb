using Engine.Ui;
using Game.Account;
using Game.Account.Subscriptions;
using Game.Metagame;
using Game.Platform.Dialogs;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Subscriptions;

/// <summary>Tells a subscriber that the store could not collect the payment, and that the subscription may end.</summary>
[Screen]
public sealed partial class SubscriptionOnHoldPopupViewController : PopupController<SubscriptionOnHoldPopupView>
{
    private const int Day = 24 * 60 * 60;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SubscriptionLinks Links { get; }

    /// <summary>Whether the popup shows now: once for each run of the program, and not for some days if the player has chosen that.</summary>
    public static bool IsDue
    {
        get
        {
            if (!Caches.SubscriptionCache.OnHold || Session.HasDisplayedSubscriptionOnHoldPopup)
                return false;

            if (Caches.Clock.Now() - PlayerPreferences.LastSeenSubscriptionOnHoldPopup >= (long)Config.DaysToRemindSubscriptionOnHold * Day)
                PlayerPreferences.ShouldRemindSubscriptionOnHold = true;

            return PlayerPreferences.ShouldRemindSubscriptionOnHold;
        }
    }

    [Bind]
    public bool IsSilenced
    {
        get => !PlayerPreferences.ShouldRemindSubscriptionOnHold;
        set => PlayerPreferences.ShouldRemindSubscriptionOnHold = !value;
    }

    [Bind] public string SilenceText => LocalizationManager.Pluralize("dont_show_on_hold_popup_for_a_day", Config.DaysToRemindSubscriptionOnHold, tokens: Config.DaysToRemindSubscriptionOnHold);

    /// <summary>Whether the subscription ends soon.</summary>
    [Bind] public bool IsLastReminder => Caches.SubscriptionCache.RemainingTimeUntilDeactivation <= Config.SecondsToShowSubscriptionOnHoldLastReminder;

    [Bind] public string LastReminder => Localize("warning_subscription_might_be_deactivated", TimeTexts.PrettyStringFromSeconds(Caches.SubscriptionCache.RemainingTimeUntilDeactivation));

    /// <summary>Whether the store has a page on which players manage their subscriptions.</summary>
    [Bind] public bool HasLink => Links.Subscriptions.Length > 0;

    private static MetagameSubscriptionConfig Config => Caches.Account.Config.SubscriptionConfig;

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        Analytics.Send(new Shown(OriginalLocation, Analytics.InteractionId));
        Session.HasDisplayedSubscriptionOnHoldPopup = true;
        PlayerPreferences.LastSeenSubscriptionOnHoldPopup = (int)Caches.Clock.Now();
    }

    protected override void Dismiss()
    {
        base.Dismiss();
        Analytics.StopInteraction();
    }

    [Handler] private void OpenStore() => NativePopups.ShowPage(Links.Subscriptions);
    [Handler] private void Leave() => Close();

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        account.Config.SubscriptionConfig.UpdateConfig(new ConfigSubscription { DaysToRemindSubscriptionOnHold = 3, SubscriptionOnHoldDuration = 7 * Day, SecondsToShowSubscriptionOnHoldLastReminder = 2 * Day }, null);
        account.Subscription.Replace(new Subscription { OnHold = true, OnHoldStartedAt = (ulong)(Caches.Clock.Now() - 6 * Day + 3600) });
    }

    [AnalyticsEvent("SubscriptionOnHoldPopup_Show")]
    private sealed record Shown(string Location, string InteractionId);
}

/// <summary>The web pages of the store.</summary>
public sealed partial class SubscriptionLinks : DataAsset
{
    /// <summary>The page on which players manage their subscriptions; empty if there is none.</summary>
    [Field] public string Subscriptions { get; private set; } = "";
}
