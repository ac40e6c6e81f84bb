using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.StatusBar;

/// <summary>The status bar: what the player can pay with, over whatever page of the menus he is on.</summary>
[Screen]
public sealed partial class StatusViewController : ViewControllerImplementation<StatusView>
{
    [Dependency] private partial WalletController Wallet { get; }

    [Bind] public int Gold => Wallet.Gold;
    [Bind] public int Gems => Wallet.Gems;
    [Bind] public int ClanTickets => Wallet.ClanTickets;

    [Bind] public bool ShowsGold => Has(WalletPanels.Gold);
    [Bind] public bool ShowsGems => Has(WalletPanels.Gems);
    [Bind] public bool ShowsClanTickets => Has(WalletPanels.ClanTickets);

    private bool Has(WalletPanels panel) => (ViewInstance.Panels & panel) != 0;
}
