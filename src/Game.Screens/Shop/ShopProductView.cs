using Engine.Ui;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Platform.Texts;
using Game.Screens.PiggyBank;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>
/// The card of a product: <c>&lt;ShopProductView product="{this}" onClick="Buy" onInfo="Explain" onExpired="End"/&gt;</c>. With <c>style="tall"</c> it
/// has room for everything that the product contains.
/// </summary>
public sealed partial class ShopProductView : Button
{
    [Dependency] private partial ShopProductsMap Map { get; }
    [Dependency] private partial PiggyBankTint Savings { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind] public partial ShopProduct? Product { get; set; }

    /// <summary>Raised by the info button.</summary>
    [Field] public ObjectEvent OnInfo { get; private set; } = new();

    /// <summary>Raised when the offer expires.</summary>
    [Field] public ObjectEvent OnExpired { get; private set; } = new();

    [Bind] public PanelLook? Look => Product is { IsPiggyBank: true } ? Savings[PiggyBankTint.GetState(Caches.PiggyBankCache)].Card : Theme?.Card;
    [Bind] public Sprite? Decoration => Theme?.Decoration;
    [Bind] public PanelLook? ClockLook => Theme?.Clock;

    /// <summary>The title above the picture; empty for small cards, which have it below.</summary>
    [Bind]
    public string Title => Product switch
    {
        null or { IsLocked: true } => "",
        { IsSpecialOffer: true } => FindOfferTitle(Product),
        { IsPiggyBank: true } => Localize("piggy_bank"),
        _ => "",
    };

    [Bind] public DiscountBadgeData? Badge => Product == null ? null : DiscountBadgeData.Of(Product);
    [Bind] public string BadgeAbove => Badge?.UpperLabel ?? "";
    [Bind] public string BadgeBelow => Badge?.LowerLabel ?? "";

    /// <summary>Padding of the title, which leaves room for the badge in the corner.</summary>
    [Bind] public Padding TitleRoom => new(Badge == null ? 36 : 100, 36, 92, 772);

    /// <summary>Padding of the contents, which leaves room for the title above and one or two prices below.</summary>
    [Bind] public Padding Room => new(20, 20, Title.Length > 0 ? 196 : HasEnd ? 84 : 36, Product != null && HasPrice && (Product.IsSingleChest || (Badge != null && !Product.IsIap)) ? 200 : 168);

    /// <summary>Whether the day of this offer has ended. The card then waits for the next one.</summary>
    [Bind] public bool IsOver => Product is { IsLocked: false } && (Product.IsDailyDeal || Product.ShopSectionKey == ShopSections.Skin) && Caches.ShopCache.IsDayOver;

    /// <summary>Whether the player has taken today's free product.</summary>
    [Bind] public bool IsTaken => Product is { IsFree: true, IsOfferBought: true } && !IsOver;

    [Bind] public bool IsSoldOut => Product is { IsLocked: false, IsFree: false, IsSoldOut: true } && !IsOver;
    [Bind] public bool HasPrice => Product is { IsLocked: false } && !IsOver && !IsSoldOut && !IsTaken && !IsFilling;

    /// <summary>Whether the piggy bank contains too little to be opened.</summary>
    [Bind] public bool IsFilling => Product is { IsPiggyBank: true } && !Caches.PiggyBankCache.CanBeOpened;

    [Bind] public bool IsHighlighted => HasPrice && (Product!.ShouldHighlightPrice || Product!.IsSubscription || (Product!.IsPiggyBank && Caches.PiggyBankCache.IsFull) || IsNewcomer);
    [Bind] public float Opacity => IsOver || IsTaken || IsSoldOut ? 0.6f : 1;

    /// <summary>The time until the next free product.</summary>
    [Bind] public TimeSpan NextFree => IsTaken ? Clock.Until(Caches.ShopCache.DailyExpiration) : default;

    /// <summary>When the offer expires, in Unix seconds; 0 for products without an end of their own.</summary>
    [Bind] public long EndsAt => Product is { IsSimpleEventProduct: false, Offer: { } offer } ? Caches.ShopCache.GetEnd(offer) : Product is { IsPiggyBank: true } && Caches.PiggyBankCache.IsFull ? Caches.PiggyBankCache.ExpiresAt : 0;

    [Bind] public bool HasEnd => EndsAt > 0;
    [Bind] public bool HasInfo => Product != null && ShopExplanations.Has(Product);

    /// <summary>Whether a daily deal brings an animal or item that the player does not own yet.</summary>
    private bool IsNewcomer => Product is { IsDailyDeal: true, Rewards: [{ IsSpecificCharacter: true } or { IsItem: true, IsRandomReward: false }] } && Caches.InventoryCache.GetUpgradable(Product.Rewards[0]) == null;

    private ShopProductTheme? Theme => Product == null ? null : Map.GetShopProductTheme(Product, Clock.Now());

    [Handler] private void Press() => Click();
    [Handler] private void AskInfo() => OnInfo.Invoke();
    [Handler] private void Expire() => OnExpired.Invoke();

    /// <summary>Returns the title of an offer; empty if it would only repeat the name of the content, which stands below the picture.</summary>
    private string FindOfferTitle(ShopProduct offer)
    {
        var title = Caches.ShopCache.GetOfferTitle(offer, Clock.Now());
        return offer.Rewards is [var only] && title == new Reward(only) { TypeOrigin = "" }.GetLocalizedName() ? "" : title;
    }
}

/// <summary>The card of an offer that opens by itself: <c>&lt;SpecialOfferCard product="{Product}" fullPrice="{FullPrice}"/&gt;</c>.</summary>
public sealed partial class SpecialOfferCard : UiBehaviour
{
    [Dependency] private partial ShopProductsMap Map { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind] public partial ShopProduct? Product { get; set; }

    /// <summary>The same product at its full price; null for offers that know their own discount.</summary>
    [Bind] public partial ShopProduct? FullPrice { get; set; }

    /// <summary>Whether the offer ends as soon as the player closes it. Its clock would promise more time.</summary>
    [Bind] public partial bool IsLostWhenClosed { get; set; }

    [Bind] public PanelLook? Look => Product == null ? null : Map.GetShopProductTheme(Product, Clock.Now(), isLarge: true).Card;

    /// <summary>Whether the card lists all rewards, since none of them is the main one.</summary>
    [Bind] public bool HasSeveral => Rewards.Count > 1 && Product!.Visual.TemplateType is ShopProductTemplateType.OfferGenericRewards or ShopProductTemplateType.OfferTreatsPlusLotsOfRewards;

    [Bind] public IReadOnlyList<Reward> Rewards => Product?.Rewards ?? [];
    [Bind] public Reward? Skin => Rewards.FirstOrDefault(static reward => reward.IsSkin);
    [Bind] public string BadgeAbove => Badge?.UpperLabel ?? "";
    [Bind] public string BadgeBelow => Badge?.LowerLabel ?? "";
    [Bind] public long EndsAt => Product?.Offer is { } offer ? Caches.ShopCache.GetEnd(offer) : 0;
    [Bind] public bool HasEnd => EndsAt > 0 && !IsLostWhenClosed;

    private DiscountBadgeData? Badge => Product == null ? null : FullPrice == null ? DiscountBadgeData.Of(Product) : DiscountBadgeData.Of(Product, FullPrice);
}
