using Game.Metagame.Players;
using Game.Platform.Reporting;
using Game.Screens.Support;
using Game.Screens.Widgets;

namespace Game.Screens.Players;

/// <summary>Tells players who owe gold or gems, since a payment was taken back, and leads them to where they can settle that.</summary>
public sealed partial class DebtController
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SupportDesk Desk { get; }

    public bool ShouldPresentDebt() => Player.IsInDebt;

    /// <param name="showShop">The only way out of the message; where there is no shop, the player can simply close it.</param>
    public void CheckDebts(Action? showShop = null)
    {
        if (!ShouldPresentDebt())
            return;

        Analytics.Send(new ShowDebtPopup(Player.Gems));
        var support = new PopupButton("support", PrimaryButtonType.Green, () => Desk.SupportAction("Debt", showDebtInfo: true));
        Screens.Tell("popup_debt_title", "popup_debt_description", support, "popup_debt_description_title", popup =>
        {
            (popup.CanBeClosed, popup.ButtonsClose) = (showShop == null, false);
            if (showShop != null)
            {
                popup.Left = new PopupButton("popup_debt_go_to_store", PrimaryButtonType.Green, () =>
                {
                    popup.DismissViewController(static left => left.Destroy());
                    showShop();
                });
            }
        }).Forget();
    }

    [AnalyticsEvent("ShowDebtPopup")]
    private sealed record ShowDebtPopup(int Gems);
}
