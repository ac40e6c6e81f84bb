using Engine.Ui;
using Game.Account;
using Game.Account.Shop;
using Game.Metagame.Shop;

namespace Game.Screens.Shop;

/// <summary>Offers the missing gems or gold, with packs from the shop.</summary>
[Screen("OfferPopupView")]
public sealed partial class OfferCurrencyPopupViewController : GoldOfferController
{
    protected override string Location => $"offerPopup:{Model.Location}";

    protected override IReadOnlyList<CurrencyPack> FindPacks() => MissingGems > 0 ? Arrange(Caches.ShopCache.IapOfferForMissingGems(MissingGems)) : [];

    /// <summary>The smallest pack with enough gems and the next larger one, which can be the same.</summary>
    internal static IReadOnlyList<CurrencyPack> Arrange((ShopProduct? Enough, ShopProduct? Best) packs) =>
        packs is not ({ } enough, { } best) ? []
        : enough.ProductId == best.ProductId ? [new(best, IsBest: true)]
        : [new(enough), new(best, IsBest: true)];

    [Sample] private static MissingCurrency Sample() => new("sample", new ShopCurrency(0, 500));
    [Sample] private static void Sample(PlayerAccount account) => account.Wallet.EarnGems(20);
}
