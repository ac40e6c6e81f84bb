using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Shop;
using Game.Account.Subscriptions;

namespace Game.Screens.Shop;

/// <summary>The colours of a card in the shop.</summary>
public sealed partial class ShopProductTheme
{
    [Field] public PanelLook? Card { get; set; }

    /// <summary>A picture behind the card's contents; few cards have one.</summary>
    [Field] public Sprite? Decoration { get; set; }

    [Field] public PanelLook? Clock { get; set; }
}

/// <summary>Maps products to the templates and colours of their cards.</summary>
public sealed partial class ShopProductsMap : DataAsset
{
    [Field] private Dictionary<ShopProductTemplateType, ShopProductContentView> _templates = [];

    /// <summary>Colours by the names that products, skins, events and special themes give.</summary>
    [Field] private Dictionary<string, ShopProductTheme> _themes = [];

    /// <summary>Colours by kinds of products, for kinds that stand out.</summary>
    [Field] private Dictionary<ShopProductTemplateType, ShopProductTheme> _kinds = [];

    /// <summary>Colours of items by their rarity.</summary>
    [Field] private Dictionary<MetagameRarityType, ShopProductTheme> _rarities = [];

    /// <summary>Colours of the chest on which subscribers have a discount.</summary>
    [Field] private ShopProductTheme _discounted = new();

    [Field] private ShopProductTheme _default = new();

    public ShopProductContentView GetShopProductTemplate(ShopProductTemplateType kind) => _templates[kind];

    /// <summary>Default colours of offers that open by themselves.</summary>
    [Field] private ShopProductTheme _large = new();

    /// <param name="now">The time in Unix seconds: a special theme can replace the product's own for a while.</param>
    /// <param name="isLarge">Whether the product fills a popup of its own.</param>
    public ShopProductTheme GetShopProductTheme(ShopProduct product, long now, bool isLarge = false)
    {
        var (store, visual) = (product.Account.Config.StoreConfig, product.Visual);
        var key = store.ShouldOverrideShopProductTheme(product, now) ? store.GetActiveSpecialTheme(now)!.Theme : visual.StyleSheetKey;
        return _themes.GetValueOrDefault(key)
            ?? (product.IsSingleChest && ChestDiscountRules.IsDiscounted(product.Account, product.Rewards[0].Type, now) ? _discounted : null)
            ?? (visual.TemplateType == ShopProductTemplateType.ItemTokenProduct ? _rarities.GetValueOrDefault(product.Account.Config.ItemConfig.GetRarity(product.Rewards[0].Type)) : null)
            ?? _kinds.GetValueOrDefault(visual.TemplateType, isLarge ? _large : _default);
    }
}
