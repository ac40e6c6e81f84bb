using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Shop;
using Game.Account.Subscriptions;

namespace Game.Screens.Shop;

/// <summary>The colours of a card in the shop.</summary>
public sealed partial class ShopProductTheme
{
    [Field] public PanelLook? Card { get; set; }

    /// <summary>Lies on the card behind everything else; few have one.</summary>
    [Field] public Sprite? Decoration { get; set; }

    [Field] public PanelLook? Clock { get; set; }
}

/// <summary>Knows what stands on the card of which product, and in which colours.</summary>
public sealed partial class ShopProductsMap : DataAsset
{
    [Field] private Dictionary<ShopProductTemplateType, ShopProductContentView> _templates = [];

    /// <summary>By what products, skins, events and special themes call them.</summary>
    [Field] private Dictionary<string, ShopProductTheme> _themes = [];

    /// <summary>Of kinds that stand out by themselves.</summary>
    [Field] private Dictionary<ShopProductTemplateType, ShopProductTheme> _kinds = [];

    /// <summary>Of items, by how rare they are.</summary>
    [Field] private Dictionary<MetagameRarityType, ShopProductTheme> _rarities = [];

    /// <summary>Of the chest that subscribers get cheaper.</summary>
    [Field] private ShopProductTheme _discounted = new();

    [Field] private ShopProductTheme _default = new();

    public ShopProductContentView GetShopProductTemplate(ShopProductTemplateType kind) => _templates[kind];

    /// <summary>Of offers that come up by themselves, where nothing else is said.</summary>
    [Field] private ShopProductTheme _large = new();

    /// <param name="now">A special theme takes the place of the product's own for a while.</param>
    /// <param name="isLarge">The product has a screen to itself.</param>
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
