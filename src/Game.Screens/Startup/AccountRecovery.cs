using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Startup;

/// <summary>Offers a new installation the account that an earlier one has left.</summary>
internal sealed partial class AccountRecovery
{
    /// <summary>Whoever taps too soon could lose what he has.</summary>
    private const int SecondsToThink = 3;

    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>Asks on the loading screen, if there is anything to ask.</summary>
    public async Task Offer(Player player, CancellationToken end)
    {
        // Who has learnt to play has begun anew already.
        if (!player.IsBeginner || !player.Backup.Exists)
            return;

        var (id, name, isWanted) = (player.Backup.PublicId, player.Backup.Name, false);
        Analytics.Send(new Offered(id));
        await Screens.Open<GenericPopupViewController>(setup: popup =>
        {
            popup.SetupTwoButtons(
                Say("recover_account_popup_header"),
                Say("recover_account_from_backup_popup_title"),
                Describe(name),
                new PopupButton(Say("popup_button_no"), PrimaryButtonType.Blue, null) { OpensAfter = SecondsToThink },
                new PopupButton(Say("popup_button_yes"), PrimaryButtonType.Green, () => isWanted = true));
            popup.CanBeClosed = false;
        }, on: Wireframe.CurrentLoadingViewController).WaitAsync(end);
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
            ? Say("recover_account_from_backup_popup_description")
            : $"{Say("recover_account_from_backup_popup_description_with_name", name)}\n\n{Say("recover_account_from_backup_popup_footer")}";

    private static string Say(string key, params object?[] arguments) => LocalizationManager.GetLocalizedString(key, arguments);

    [AnalyticsEvent("ShowRecoverAccountFromBackup")]
    private sealed record Offered(string PublicId);

    [AnalyticsEvent("DeniedRecoverAccountFromBackup")]
    private sealed record Denied(string PublicId);

    [AnalyticsEvent("RecoveredAccountFromBackup")]
    private sealed record Recovered(string PublicId);
}
