using Engine.Ui;
using Game.Account;
using Game.Screens.Navigation;

namespace Game.Screens.Upgrades;

/// <summary>Shows the effect of a single upgrade, and sells it.</summary>
[Screen]
public sealed partial class UpgradeTreeConfirmationPopupViewController : UpgradePopupController<UpgradeTreeConfirmationPopupView>
{
    public override int Price => Level.Price;
    public override int OriginalPrice => Level.OriginalPrice;

    /// <summary>Shows the reward's tile, since the upgrade's icon alone would not explain it.</summary>
    [Bind] public bool ShowsGift => Level.Gift != null;

    [Sample] private static void Sample(PlayerAccount account) => UpgradeSamples.Furnish(account);
    [Sample] private static UpgradeOffer Sample() => UpgradeSamples.Offer("4.2");
}
