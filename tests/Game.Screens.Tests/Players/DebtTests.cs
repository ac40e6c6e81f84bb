using Game.Platform.Publisher;
using Game.Screens.Players;
using Game.Screens.Settings;
using Game.Screens.Support;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Players;

public sealed class DebtTests : ScreenTest
{
    [Fact]
    public void A_debt_leads_to_the_shop_and_nowhere_else()
    {
        var visits = 0;
        Open<SettingsViewController>();
        var debts = Runtime.Get<DebtController>();
        debts.CheckDebts(() => visits++);
        On<SettingsViewController>();

        Account.Wallet.SpendGems(1000);
        debts.CheckDebts(() => visits++);
        Wait(1);
        GoBack();
        On<GenericPopupViewController>();
        Tap("Help");
        On<SupportInfoPopupViewController>();
        GoBack();
        Tap("To the shop");
        On<SettingsViewController>();
        Assert.Equal(1, visits);

        // Without a shop the player can close the message.
        debts.CheckDebts();
        Wait(1);
        GoBack();
        On<SettingsViewController>();
    }
}
