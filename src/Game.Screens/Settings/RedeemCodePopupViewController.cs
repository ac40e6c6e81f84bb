using Engine.Ui;
using Game.Account.Players;
using Game.Metagame.Players;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Settings;

/// <summary>Lets the player redeem codes, one after the other.</summary>
[Screen]
public sealed partial class RedeemCodePopupViewController : PopupController<RedeemCodePopupView>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameRedeemClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>The text in the input field.</summary>
    [Bind] public partial string Code { get; set; } = "";

    [Bind] public bool CanRedeem => Code.Trim().Length > 0 && !Client.IsRedeeming;

    protected override void Present()
    {
        base.Present();
        Analytics.Send(new ShowRedeemCodePopup());
    }

    [Handler]
    private void Redeem()
    {
        if (CanRedeem)
            Redeem(Code.Trim()).Forget();
    }

    private async Task Redeem(string code)
    {
        var isGood = code.Length >= IRedeemCodes.ShortestCode && await Client.RedeemCode(code);
        Analytics.Send(new EnteredRedeemCode(code, isGood));
        Wireframe.ShowMessage(isGood ? "redeem_code_success" : "redeem_code_error", isGood ? ToastMessageType.Confirmation : ToastMessageType.Error);

        // A redeemed code cannot be used again. The player may already have typed the next one, which stays.
        if (isGood && Code.Trim() == code)
            Code = "";
    }

    [AnalyticsEvent("ShowRedeemCodePopup")] private sealed record ShowRedeemCodePopup;
    [AnalyticsEvent("EnteredRedeemCode")] private sealed record EnteredRedeemCode(string Code, bool Success);
}
