using System.Globalization;
using Game.Account.AbTests;
using Game.Account.Rewards;
using Protos;

namespace Game.Account.Shop;

/// <summary>A live view of a product for one player: from the catalogue, a daily deal,
/// an offer, or a slot for an offer that the player's league has not unlocked.</summary>
/// <param name="ProductData">Null for a locked slot.</param>
/// <param name="Section">The section of the shop; empty for offers, which contain it themselves.</param>
public sealed record ShopProduct(PlayerAccount Account, Product? ProductData, string Section)
{
    /// <summary>The first real-money offer for new players.</summary>
    public const string StarterOfferSku = "thicket.leagueoffer2";

    private const string EveryGroup = "economy_group_one";

    /// <summary>The server's data of an offer or a daily deal, including purchases; null for the catalogue.</summary>
    public DataOffer? Deal { get; init; }

    /// <summary>The offer that contains the product; null for daily deals and the catalogue.</summary>
    public MetagameOffer? Offer { get; init; }

    /// <summary>The league that unlocks a locked slot.</summary>
    public int UnlockLeague { get; init; }

    public string ProductId => ProductData?.Id ?? "";
    public string ItemKey => ProductData?.Key ?? "";
    public string SegmentationId => ProductData?.SegmentationId ?? "";
    public string ShopSectionKey => Section.Length > 0 ? Section : Deal?.Section ?? "";

    public bool IsLocked => UnlockLeague > 0;
    public bool IsOffer => Deal != null || IsLocked;
    public bool IsSpecialOffer => Offer != null;
    public bool IsDailyDeal => Section == ShopSections.DailyOffers;
    public bool IsHiddenProduct => Section == ShopSections.Hidden;
    public bool IsPiggyBank => Section == ShopSections.PiggyBank;
    public bool IsUnlockOffer => OfferTypes.IsUnlockOffer(Deal?.Type ?? "");
    public bool IsEarlyAccess => Offer?.Bundle == OfferBundles.SpecialAccess;
    public bool IsEventOffer => BuyInfo?.Type == "seasonal" || Offer?.DataOffer.Type is OfferTypes.Event or OfferTypes.SpecialEvent;
    public bool IsSpecialEventOffer => Offer?.DataOffer.Type == OfferTypes.SpecialEvent;
    public bool IsDynamicOffer => Offer?.DataOffer.Type == OfferTypes.Dynamic;
    public bool IsFallbackOffer => Offer?.DataOffer.IsFallback == true;
    public bool IsWeeklyCharOffer => Offer?.IsWeeklyCharOffer == true;
    public bool IsStarterOffer => Sku == StarterOfferSku;
    public bool IsDiscounted => Value > 1;

    public float Value => Offer?.Value ?? 1;
    public float Priority => Offer?.Priority ?? 0;

    /// <summary>The rewards of one purchase.</summary>
    public IReadOnlyList<Reward> Rewards => ProductData?.GetRewards(Account.IsEconomyGroupOne, (int)Account.Player.Data.League) ?? [];

    public int GoldRewards => Rewards.GetGoldRewards();
    public int GemRewards => Rewards.GetGemRewards();
    public int EnergyRewards => Rewards.GetEnergyRewards();

    /// <summary>The price, which may depend on the player's A/B group and league.</summary>
    public BuyInfo? BuyInfo
    {
        get
        {
            var own = ProductData?.BuyInfo;
            if (own is not { AbTest.Count: > 0 })
                return own;

            var group = Account.GetAbTestGroupByKey("shop_chest_prices");
            return (own.AbTest.TryGetValue(group, out var prices) || own.AbTest.TryGetValue(EveryGroup, out prices)) && prices.BuyInfoByLeague.TryGetValue(Account.Player.Data.League, out var ofLeague)
                ? ofLeague
                : own;
        }
    }

    public CurrencyType CurrencyType => BuyInfo?.Type.ToLowerInvariant() switch
    {
        "sku" => CurrencyType.Sku,
        "soft" => CurrencyType.Soft,
        "hard" => CurrencyType.Hard,
        _ => CurrencyType.Unknown,
    };

    /// <summary>True if the product costs real money.</summary>
    public bool IsIap => CurrencyType == CurrencyType.Sku;

    /// <summary>The product's id in the real-money store; null if it costs no real money.</summary>
    public string? Sku => IsIap ? BuyInfo!.Info : null;

    /// <summary>The event currency in which the product is paid.</summary>
    public string EventKey => BuyInfo?.Info ?? "";

    public bool IsFree => IsOffer && !IsIap && BuyInfo is { Price: 0 };

    public int TimesBought => Counted is { } deal && IsDailyDeal ? deal.TimesBought : 0;

    /// <summary>The maximum number of purchases of a daily deal; 0 if it can be bought once.</summary>
    public int MaxPurchases => Deal is { } deal && IsDailyDeal ? deal.MaxPurchases : 0;

    /// <summary>After this many purchases, a daily deal costs gems instead of gold; negative if that never changes.</summary>
    public int MinPurchasesToChargeWithHardCurrency => Deal is { } deal && IsDailyDeal ? deal.MinPurchasesToChargeWithHard : 0;

    public int RemainingPurchases => Math.Max(0, MaxPurchases - TimesBought);
    public bool IsOfferBought => Counted?.Bought == true;

    /// <summary>False for chests and energy of events, which can be bought any number of times.</summary>
    public bool CanSoldOut => !(IsEventOffer && Rewards is [{ IsChestReward: true } or { IsEnergy: true }]);

    public bool IsSoldOut => CanSoldOut && (MaxPurchases > 0 ? RemainingPurchases == 0 : ProductData == null || IsOfferBought);

    public ShopProductVisual Visual => ShopProductVisual.Of(this);

    /// <summary>True if the next purchase costs gems.</summary>
    public bool ShouldChargeWithHardCurrency => ChargesWithHardCurrency(TimesBought);

    /// <summary>The price of the next purchase. A daily deal's price rises each time.</summary>
    public ShopCurrency GetPrice() => GetPriceOf(TimesBought);

    /// <summary>The price of the last purchase.</summary>
    public ShopCurrency GetPricePaid() => GetPriceOf(TimesBought - 1);

    /// <summary>The offer's name without its A/B group; null if the name contains no group.</summary>
    public string? GetOfferTemplateId() => SegmentationId.IndexOf("-AB_", StringComparison.Ordinal) is >= 0 and var end ? SegmentationId[..end] : null;

    public string GetOfferTitleKey() =>
        IsFallbackOffer ? "primary_offer_4"
        : Offer?.DataOffer.TitleKey is { Length: > 0 } title ? title
        : ItemKey.Length > 0 ? ItemKey : ProductId;

    /// <summary>The product's name in analytics.</summary>
    public string GetProductUniqueTitle(string testGroup)
    {
        if (SegmentationId.Length > 0)
            return SegmentationId;

        var title = Guid.TryParse(ProductId, out _) ? ItemKey : ProductId;
        return title.StartsWith("league", StringComparison.Ordinal) && testGroup.Length > 0 ? $"{title}-{testGroup}" : title;
    }

    /// <summary>A name for analytics that lists the rewards.</summary>
    public string GetProductRewardsTitle() => string.Concat(Rewards.Select(static reward => string.Create(CultureInfo.InvariantCulture, $"-{reward.Type}:{reward.Category}:{reward.Amount}")));

    public override string ToString() => ProductId;

    /// <summary>Reads the offers' section, so that bindings to purchase counts are updated when it changes.</summary>
    private DataOffer? Counted
    {
        get
        {
            _ = Account.Offers.Data;
            return Deal;
        }
    }

    private bool ChargesWithHardCurrency(int timesBought) =>
        MaxPurchases > 0 && MinPurchasesToChargeWithHardCurrency >= 0 ? timesBought >= MinPurchasesToChargeWithHardCurrency : BuyInfo?.Type == "hard";

    private ShopCurrency GetPriceOf(int timesBought)
    {
        if (MaxPurchases == 0)
            return ShopCurrency.Of(BuyInfo);

        var amount = (int)Math.Min(int.MaxValue, (BuyInfo?.Price ?? 0) * (long)(timesBought + 1));
        if (!ChargesWithHardCurrency(timesBought))
            return new ShopCurrency(amount);

        return amount == 0 || MinPurchasesToChargeWithHardCurrency < 0
            ? new ShopCurrency(0, amount)
            : new ShopCurrency(0, Account.Config.PlayerConfig.GetGemsNeedForMissingGold(amount, (int)Account.Player.Data.League, Account.IsEconomyGroupOne));
    }
}
