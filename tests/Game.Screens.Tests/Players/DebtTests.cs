using Game.Platform.Publisher;
using Game.Screens.Home;
using Game.Screens.Players;
using Game.Screens.Settings;
using Game.Screens.Support;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Players;

public sealed class DebtTests : ScreenTest
{
    [Fact]
    public void A_debt_leads_to_the_shop_and_lets_the_player_play_on()
    {
        var visits = 0;
        Open<SettingsViewController>();
        var debts = Runtime.Get<DebtController>();
        debts.CheckDebts(() => visits++);
        On<SettingsViewController>();

        Account.Wallet.SpendGems(1000);
        debts.CheckDebts(() => visits++);
        Wait(1);
        Tap("Help");
        On<SupportInfoPopupViewController>();
        GoBack();
        On<GenericPopupViewController>();
        Tap("To the shop");
        On<SettingsViewController>();
        Assert.Equal(1, visits);

        var home = Open<MainMenuController>();
        Account.Wallet.SpendGems(1000);
        home.ViewSceneObject!.SetActive(false);
        home.PresentAlone();
        WaitFor<GenericPopupViewController>();
        GoBack();
        Wait(1);
        On<MainMenuController>();
    }
}
