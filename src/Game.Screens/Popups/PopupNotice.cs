/*
 * Reports how the player came home and then asks the popup tool to try its waiting popups again.
 * IsDue decides whether there is anything to do, and Show acts on it. The previous screen is taken
 * from the menu controller and picks the analytics event.
 */
using Game.LiveOps.Popups;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Home;

namespace Game.Screens.Popups;

/// <summary>Lets the next waiting live-ops popup open at home.</summary>
internal sealed partial class PopupNotice(MainMenuController home) : HomeNotice
{
    [Dependency] private partial PopupTool? Popups { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>
    /// False without a popup tool, which is why Show may use the tool without a null check; call
    /// Show only when this is true.
    /// </summary>
    public override bool IsDue => MayCall && Popups is { HasPendingPopups: true };

    public override void Show()
    {
        // A previous screen that is not listed counts as simply entering the main menu.
        Analytics.Send(home.Before switch
        {
            ScreenID.GameplaySummary => new LiveOpsBackFromBattle(),
            ScreenID.Store => new LiveOpsBackFromStore(),
            ScreenID.CharSelector => new LiveOpsBackFromCharSelector(),
            ScreenID.BattlePass => new LiveOpsBackFromBattlePass(),
            ScreenID.CharDetails => new LiveOpsBackFromCharDetails(),
            _ => new LiveOpsEnterMainMenu(),
        });
        Popups!.RetryPopups();
    }

    [AnalyticsEvent("LiveOpsBackFromBattle")] private sealed record LiveOpsBackFromBattle;
    [AnalyticsEvent("LiveOpsBackFromStore")] private sealed record LiveOpsBackFromStore;
    [AnalyticsEvent("LiveOpsBackFromCharSelector")] private sealed record LiveOpsBackFromCharSelector;
    [AnalyticsEvent("LiveOpsBackFromBattlePass")] private sealed record LiveOpsBackFromBattlePass;
    [AnalyticsEvent("LiveOpsBackFromCharDetails")] private sealed record LiveOpsBackFromCharDetails;
    [AnalyticsEvent("LiveOpsEnterMainMenu")] private sealed record LiveOpsEnterMainMenu;
}
