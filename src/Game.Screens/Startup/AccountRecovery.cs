using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Startup;

/// <summary>Offers the account of an earlier installation to a new one.</summary>
internal sealed partial class AccountRecovery
{
    /// <summary>Seconds for which the buttons are disabled. A player who taps too soon could lose the account.</summary>
    private const int SecondsToThink = 3;

    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>Asks the player on the loading screen, if there is a backup of an account.</summary>
    public async Task Offer(Player player, CancellationToken end)
    {
        // A player who has finished the tutorial has a new account already.
        if (!player.IsBeginner || !player.Backup.Exists)
            return;

        var id = player.Backup.PublicId;
        Analytics.Send(new Offered(id));
        var isWanted = await Screens.Ask(
            "recover_account_popup_header", Describe(player.Backup.Name), title: "recover_account_from_backup_popup_title",
            yes: new("popup_button_yes", PrimaryButtonType.Green), no: new("popup_button_no") { OpensAfter = SecondsToThink },
            setup: static popup => popup.CanBeClosed = false, on: Wireframe.CurrentLoadingViewController).WaitAsync(end);
        if (isWanted)
        {
            player.Backup.Restore();
            Analytics.Send(new Recovered(id));
        }
        else
        {
            Analytics.Send(new Denied(id));
        }
    }

    private static string Describe(string name) =>
        name.Length == 0
            ? Localize("recover_account_from_backup_popup_description")
            : $"{Localize("recover_account_from_backup_popup_description_with_name", name)}\n\n{Localize("recover_account_from_backup_popup_footer")}";

    [AnalyticsEvent("ShowRecoverAccountFromBackup")]
    private sealed record Offered(string PublicId);

    [AnalyticsEvent("DeniedRecoverAccountFromBackup")]
    private sealed record Denied(string PublicId);

    [AnalyticsEvent("RecoveredAccountFromBackup")]
    private sealed record Recovered(string PublicId);
}
