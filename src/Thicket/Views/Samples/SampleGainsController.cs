using Engine;
using Engine.Ui;
using Game.Account;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>Lets gains fly to the wallet, which appears above the popup that covers it.</summary>
[Screen, Page]
internal sealed partial class SampleGainsController : MenuController<SampleGainsView>
{
    /// <summary>Seconds between two gains. Short enough that the wallet stays in between.</summary>
    private const double Pause = 3;

    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Sample] private static void Sample(PlayerAccount account) => account.Wallet.EarnGold(12480);

    protected override void AfterEnter()
    {
        base.AfterEnter();
        Present<GenericPopupViewController>(setup: static popup => (popup.Heading, popup.Description) = ("Well done!", "3,000 coins and 20 gems are yours.")).Forget();
        Earn().Forget();
    }

    private async Task Earn()
    {
        while (ViewInstance.Exists())
        {
            Caches.Account.Wallet.EarnGold(3000);
            Caches.Account.Wallet.EarnGems(20);
            Wallet.Earn(gold: 3000, gems: 20);
            await GameTask.Delay(Pause);
        }
    }
}
