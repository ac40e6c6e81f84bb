/*
 * Shows a chosen name with its price and sends the change to the server once the player agrees.
 * The name and price come in as the model, already checked by the popup before. SaveName starts
 * ChangeName, which holds IsWaiting during the request. After a success it reports the purchase,
 * stops further prompts for a name and closes; after a refusal the popup stays open with a
 * message.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Players;

/// <summary>The name that the player has chosen.</summary>
/// <param name="Price">Price of the change in gems.</param>
public sealed record NewName(string Name, int Price);

/// <summary>Shows the new name and its price once more, and changes the name.</summary>
[Screen]
public sealed partial class NameRequestConfirmationViewController : PopupController<NameRequestConfirmationView, NewName>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameRewardClient Gains { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial MetagamePlayerClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    [Bind] public bool IsFree => Model.Price < 1;

    /// <summary>Whether the request is pending.</summary>
    [Bind] public partial bool IsWaiting { get; private set; }

    protected override void Present()
    {
        base.Present();
        Analytics.Send(new ChangeNameRequestConfirm(Player.Gems, Model.Price));
    }

    [Handler] private void SaveName() => ChangeName().Forget();

    private async Task ChangeName()
    {
        IsWaiting = true;
        try
        {
            await Client.ChangePlayerName(Model.Name);
        }
        catch (RequestException refusal)
        {
            // These two errors mean that the server rejects the name itself. That is an expected
            // answer, so the player gets a specific message and nothing is logged.
            var isRefused = refusal.Error is RequestError.PreconditionFailed or RequestError.UnprocessableEntity;
            if (!isRefused)
                Log.Error($"failed to change user name with code: {refusal.Code}");

            Wireframe.ShowMessage(isRefused ? "change_name_not_allowed_error" : "error_message", ToastMessageType.Error);
            // The finally block still runs on this return, so IsWaiting is cleared while the
            // success steps below are skipped.
            return;
        }
        finally
        {
            IsWaiting = false;
        }

        // By now the wallet is expected to lack the price, so adding it gives the gems before the
        // purchase: with 350 gems and a price of 50, 300 are left, and 300 + 50 reports 350.
        Analytics.Send(new ChangeNameRequestPurchase(Player.Gems + Model.Price, Model.Price));
        Gains.ReportWallet(-Model.Price);
        PlayerPreferences.ShouldRequestPlayerName = false;
        Wireframe.ShowMessage("change_name_success", ToastMessageType.Confirmation);
        Close();
    }

    [Sample] private static NewName Sample() => new("勇敢的小狮子", 50);
    [Sample] private static void Sample(PlayerAccount account) => account.Wallet.EarnGems(350);

    [AnalyticsEvent("ChangeNameRequestConfirm")]
    private sealed record ChangeNameRequestConfirm(int HardBefore, int Cost);

    [AnalyticsEvent("ChangeNameRequestPurchase")]
    private sealed record ChangeNameRequestPurchase(int HardBefore, int Cost);
}
