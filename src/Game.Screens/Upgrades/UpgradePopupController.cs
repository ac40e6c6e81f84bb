using Game.Account.Shop;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Tutorials;
using Protos;

namespace Game.Screens.Upgrades;

/// <summary>An upgrade that the player can buy in the popup.</summary>
/// <param name="Buy">Buys the upgrade. It returns null if the server has refused.</param>
public sealed record UpgradeOffer(UpgradeTreeLevelCellViewModel Level, Func<Task<UpgradeGain?>> Buy);

/// <summary>Base class of popups that show an upgrade with its price. They close once the player has bought it.</summary>
public abstract partial class UpgradePopupController<TView> : PopupController<TView, UpgradeOffer> where TView : PopupView
{
    [Dependency] private partial CurrencyOffers Offers { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Screens Screens { get; }

    private FirstUpgradeGuide? _guide;

    /// <summary>Whether the purchase is pending.</summary>
    [Bind] public partial bool IsPaying { get; private set; }

    [Bind] public UpgradeTreeLevelCellViewModel Level => Model.Level;

    /// <summary>Key of the reason why the upgrade cannot be bought, no matter how much gold the player has; empty if it can.</summary>
    [Bind, TextKey] public string ObstacleKey => Level.IsReached ? "character_level_reached" : !Level.IsUnlocked ? "upgrade_locked" : !Level.HasTokens ? "not_enough_tokens" : "";

    /// <summary>Whether only tokens are missing, and the shop's daily deals have some of this animal.</summary>
    [Bind]
    public bool IsInShop => Level is { IsReached: false, IsUnlocked: true, HasTokens: false }
        && Caches.ShopCache.DailyProducts.Exists(deal => deal is { IsLocked: false, IsSoldOut: false } && deal.Rewards.Any(reward => reward.Category == RewardCategory.Character && reward.Type == Level.CharId));

    [Bind] public bool IsHopeless => ObstacleKey.Length > 0 && !IsInShop;

    [Bind] public bool CanBuy => ObstacleKey.Length == 0 && !IsPaying;

    /// <summary>The price in gold.</summary>
    [Bind] public abstract int Price { get; }

    [Bind] public abstract int OriginalPrice { get; }

    [Bind] public string PriceText => UpgradeTreeLevelCellViewModel.Write(Price);
    [Bind] public string OriginalPriceText => OriginalPrice > Price ? UpgradeTreeLevelCellViewModel.Write(OriginalPrice) : "";
    [Bind] public string Currency => Price == 0 && OriginalPrice == 0 ? "free" : "soft";

    /// <summary>Starts the guide for a new player's first upgrade.</summary>
    protected override void Present()
    {
        base.Present();
        if (Level.Config.Level == TutorialConstants.FirstUpgrade)
            _guide = new FirstUpgradeGuide(this, () => CanBuy ? new Hint("", "buy") : null);
    }

    protected override void Dismiss()
    {
        _guide?.Dispose();
        base.Dismiss();
    }

    /// <summary>Closes the popup before the shop opens, so that the back key leads from there to the upgrades.</summary>
    [Handler]
    private void GoToShop()
    {
        WhenGone += () => Screens.Open<ShopViewController>(setup: static shop => shop.ScrollToSection(ShopSectionType.DailyDeals)).Forget();
        Close();
    }

    [Handler] private void Confirm() => Pay().Forget();

    private async Task Pay()
    {
        if (!CanBuy || !await Offers.Cover("UpgradeCharacterLevel", () => new ShopCurrency(Price)) || !CanBuy)
            return;

        IsPaying = true;
        try
        {
            if (await Model.Buy() != null)
                Close();
        }
        finally
        {
            IsPaying = false;
        }
    }
}
