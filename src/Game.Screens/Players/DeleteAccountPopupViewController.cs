/*
 * Guards the deletion of an account with a countdown of five seconds, followed by a request to the
 * server. AfterEnter starts the countdown, which drives the button's label and CanConfirm through
 * SecondsLeft. Confirm starts Delete, which turns CanConfirm off through IsWaiting while the
 * request runs. Only a successful request leads on to the logout and the restart; a refused or
 * cancelled one leaves the popup open for another attempt.
 */
using Engine.Ui;
using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Platform.Publisher;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Widgets;

namespace Game.Screens.Players;

/// <summary>Asks whether the player really wants to delete the account. The button works only after some seconds.</summary>
[Screen]
public sealed partial class DeleteAccountPopupViewController : PopupController<DeleteAccountPopupView>
{
    [Dependency] private partial IAppDelegate? App { get; }
    [Dependency] private partial MetagamePlayerClient Client { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private const int ConfirmButtonAwaitTime = 5;

    /// <summary>
    /// Starts at the full time, so that CanConfirm is false even before the countdown has begun.
    /// </summary>
    [Bind] public partial int SecondsLeft { get; private set; } = ConfirmButtonAwaitTime;
    [Bind] public partial bool IsWaiting { get; private set; }
    [Bind] public bool CanConfirm => SecondsLeft < 1 && !IsWaiting;

    [Bind]
    public string ConfirmText => Localize("delete_account_confirmation_label") + (SecondsLeft > 0 ? $" ({SecondsLeft})" : "");

    protected override void AfterEnter()
    {
        base.AfterEnter();
        ViewInstance.StartRoutine(CountdownToEnableConfirmButton());
    }

    private IEnumerator<Wait> CountdownToEnableConfirmButton()
    {
        // Waits five times, showing 5, 4, 3, 2 and 1. The last step to 0 removes the number from
        // ConfirmText and lets CanConfirm become true.
        for (SecondsLeft = ConfirmButtonAwaitTime; SecondsLeft > 0; SecondsLeft--)
            yield return Wait.Seconds(1);
    }

    [Handler] private void Confirm() => Delete().Forget();

    private async Task Delete()
    {
        IsWaiting = true;
        try
        {
            await Client.DeleteAccount();
        }
        catch (RequestException failure)
        {
            Log.Error($"The account could not be deleted: {failure.Message}");
            Wireframe.ShowMessage("error_message", ToastMessageType.Error);
            IsWaiting = false;
            return;
        }
        catch (OperationCanceledException)
        {
            // The answer was lost. If the server has deleted the account, the reconnect creates a new player and restarts the game.
            IsWaiting = false;
            return;
        }

        // IsWaiting stays true after a success, so the button does not come back before the
        // restart.
        Publisher.LogoutAndNotify();
        App?.RestartGame();
    }
}
