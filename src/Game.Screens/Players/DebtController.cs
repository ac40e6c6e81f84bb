using Game.Metagame.Players;
using Game.Platform.Reporting;
using Game.Platform.Texts;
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
        Screens.Open<GenericPopupViewController>(setup: popup =>
        {
            (popup.CanBeClosed, popup.ButtonsClose) = (showShop == null, false);
            var (heading, title, description) = (Say("popup_debt_title"), Say("popup_debt_description_title"), Say("popup_debt_description"));
            var support = new PopupButton(Say("support"), PrimaryButtonType.Green, () => Desk.SupportAction("Debt", showDebtInfo: true));
            if (showShop == null)
                popup.SetupSingleButton(heading, title, description, support.Text, support.Type, support.Pressed);
            else
                popup.SetupTwoButtons(heading, title, description, new PopupButton(Say("popup_debt_go_to_store"), PrimaryButtonType.Green, () =>
                {
                    popup.DismissViewController(static left => left.Destroy());
                    showShop();
                }), support);
        }).Forget();
    }

    private static string Say(string key) => LocalizationManager.GetLocalizedString(key);

    [AnalyticsEvent("ShowDebtPopup")]
    private sealed record ShowDebtPopup(int Gems);
}
