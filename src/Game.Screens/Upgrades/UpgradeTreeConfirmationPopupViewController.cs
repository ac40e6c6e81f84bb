using Engine.Ui;
using Game.Account;
using Game.Screens.Navigation;

namespace Game.Screens.Upgrades;

/// <summary>Shows what one thing in the tree gives, and sells it.</summary>
[Screen]
public sealed partial class UpgradeTreeConfirmationPopupViewController : UpgradePopupController<UpgradeTreeConfirmationPopupView>
{
    public override int Price => Level.Price;
    public override int OriginalPrice => Level.OriginalPrice;

    /// <summary>A picture alone would not say enough of it.</summary>
    [Bind] public bool ShowsGift => Level.Gift != null;

    [Sample] private static void Sample(PlayerAccount account) => UpgradeSamples.Furnish(account);
    [Sample] private static UpgradeOffer Sample() => UpgradeSamples.Offer("4.2");
}
