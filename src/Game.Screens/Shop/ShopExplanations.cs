using Game.Account.Shop;

namespace Game.Screens.Shop;

/// <summary>Tells players more of a product than there is room for on its card.</summary>
internal sealed partial class ShopExplanations
{
    [Dependency] private partial Screens Screens { get; }

    public static bool Has(ShopProduct product) => IsLotsOfTokens(product) || CurrencyPackageLeagueBonusPopupViewController.HasBonus(product);

    public void Show(ShopProduct product)
    {
        if (IsLotsOfTokens(product))
            Screens.Open<LotsOfTokensInfoPopupViewController>(product).Forget();
        else if (CurrencyPackageLeagueBonusPopupViewController.HasBonus(product))
            Screens.Open<CurrencyPackageLeagueBonusPopupViewController>(product).Forget();
    }

    private static bool IsLotsOfTokens(ShopProduct product) => product.Visual.TemplateType == ShopProductTemplateType.HugeOfferLotsOfTokens;
}
