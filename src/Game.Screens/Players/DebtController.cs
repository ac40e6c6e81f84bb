using Game.Metagame.Players;
using Game.Platform.Reporting;
using Game.Screens.Support;
using Game.Screens.Widgets;

namespace Game.Screens.Players;

/// <summary>Tells players that they owe gold or gems, for instance for med-kits in a match, and leads them to the place where they can settle it.</summary>
public sealed partial class DebtController
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SupportDesk Desk { get; }

    public bool ShouldPresentDebt() => Player.IsInDebt;

    /// <param name="showShop">Runs when the player presses the button to the shop. Without it, there is no such button.</param>
    public void CheckDebts(Action? showShop = null)
    {
        if (!ShouldPresentDebt())
            return;

        Analytics.Send(new ShowDebtPopup(Player.Gems));
        var support = new PopupButton("support", PrimaryButtonType.Green, () => Desk.SupportAction("Debt", showDebtInfo: true));
        Screens.Tell("popup_debt_title", "popup_debt_description", support, "popup_debt_description_title", popup =>
        {
            popup.ButtonsClose = false;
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
