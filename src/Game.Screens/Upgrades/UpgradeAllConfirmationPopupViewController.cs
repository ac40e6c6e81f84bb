using Engine.Ui;
using Game.Account;
using Game.Screens.Navigation;

namespace Game.Screens.Upgrades;

/// <summary>Sells a level together with all missing upgrades of the level before. The player can choose the level alone instead, where that is possible.</summary>
[Screen]
public sealed partial class UpgradeAllConfirmationPopupViewController : UpgradePopupController<UpgradeAllConfirmationPopupView>
{
    private const int MostPictures = 9;

    public override int Price => Level.PriceOfAll;
    public override int OriginalPrice => Level.OriginalPriceOfAll;

    [Bind] public IReadOnlyList<StatGain> Gains => Level.GainsOfAll;

    [Bind] public IReadOnlyList<UpgradeTreeLevelCellViewModel> Others => [.. Level.Missing.Where(static node => !node.IsRoot).Take(MostPictures)];

    /// <summary>Whether the player wants to buy the level alone.</summary>
    public bool WantsLevelOnly { get; private set; }

    [Handler]
    private void ChooseLevelOnly()
    {
        WantsLevelOnly = true;
        Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => UpgradeSamples.FurnishLeader(account);
    [Sample] private static UpgradeOffer Sample() => UpgradeSamples.Offer("5.0");
}
