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

    /// <summary>Nothing else closes the message but the way to the shop.</summary>
    public void CheckDebts(Action showShop)
    {
        if (!ShouldPresentDebt())
            return;

        Analytics.Send(new ShowDebtPopup(Player.Gems));
        Screens.Open<GenericPopupViewController>(setup: popup =>
        {
            (popup.CanBeClosed, popup.ButtonsClose) = (false, false);
            popup.SetupTwoButtons(
                Say("popup_debt_title"), Say("popup_debt_description_title"), Say("popup_debt_description"),
                new PopupButton(Say("popup_debt_go_to_store"), PrimaryButtonType.Green, () =>
                {
                    popup.DismissViewController(static left => left.Destroy());
                    showShop();
                }),
                new PopupButton(Say("support"), PrimaryButtonType.Green, () => Desk.SupportAction("Debt", showDebtInfo: true)));
        }).Forget();
    }

    private static string Say(string key) => LocalizationManager.GetLocalizedString(key);

    [AnalyticsEvent("ShowDebtPopup")]
    private sealed record ShowDebtPopup(int Gems);
}
