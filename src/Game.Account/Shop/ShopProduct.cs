using System.Globalization;
using Game.Account.AbTests;
using Game.Account.Rewards;
using Protos;

namespace Game.Account.Shop;

/// <summary>Anything that a player can buy, as it is for him at any moment: of the catalogue, a daily deal, an offer, or a place for one that his league has yet to open.</summary>
/// <param name="ProductData">None in a place that is locked.</param>
/// <param name="Section">Where the shop lists it; nowhere for offers, which say so themselves.</param>
public sealed record ShopProduct(PlayerAccount Account, Product? ProductData, string Section)
{
    /// <summary>The first offer of a new player for real money.</summary>
    public const string StarterOfferSku = "thicket.leagueoffer2";

    private const string EveryGroup = "economy_group_one";

    /// <summary>What the server counts of an offer or a daily deal.</summary>
    public DataOffer? Deal { get; init; }

    /// <summary>None for a daily deal and the catalogue.</summary>
    public MetagameOffer? Offer { get; init; }

    /// <summary>The league that opens a locked place.</summary>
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

    /// <summary>What one purchase brings.</summary>
    public IReadOnlyList<Reward> Rewards => ProductData?.GetRewards(Account.IsEconomyGroupOne, (int)Account.Player.Data.League) ?? [];

    public int GoldRewards => Rewards.GetGoldRewards();
    public int GemRewards => Rewards.GetGemRewards();
    public int EnergyRewards => Rewards.GetEnergyRewards();

    /// <summary>The price; some depend on the player's A/B group and league.</summary>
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

    /// <summary>Costs real money.</summary>
    public bool IsIap => CurrencyType == CurrencyType.Sku;

    /// <summary>Names the product in the store for real money; none for what is paid otherwise.</summary>
    public string? Sku => IsIap ? BuyInfo!.Info : null;

    /// <summary>The currency of the event that sells the product.</summary>
    public string EventKey => BuyInfo?.Info ?? "";

    public bool IsFree => IsOffer && !IsIap && BuyInfo is { Price: 0 };

    public int TimesBought => Counted is { } deal && IsDailyDeal ? deal.TimesBought : 0;

    /// <summary>0 for what can be bought once.</summary>
    public int MaxPurchases => Deal is { } deal && IsDailyDeal ? deal.MaxPurchases : 0;

    /// <summary>From how many purchases on a deal costs gems; below zero for those that never change.</summary>
    public int MinPurchasesToChargeWithHardCurrency => Deal is { } deal && IsDailyDeal ? deal.MinPurchasesToChargeWithHard : 0;

    public int RemainingPurchases => Math.Max(0, MaxPurchases - TimesBought);
    public bool IsOfferBought => Counted?.Bought == true;

    /// <summary>Chests and energy of events stay on sale.</summary>
    public bool CanSoldOut => !(IsEventOffer && Rewards is [{ IsChestReward: true } or { IsEnergy: true }]);

    public bool IsSoldOut => CanSoldOut && (MaxPurchases > 0 ? RemainingPurchases == 0 : ProductData == null || IsOfferBought);

    public ShopProductVisual Visual => ShopProductVisual.Of(this);

    /// <summary>The next purchase costs gems.</summary>
    public bool ShouldChargeWithHardCurrency => ChargesWithHardCurrency(TimesBought);

    /// <summary>What the next purchase costs; that of a daily deal rises each time.</summary>
    public ShopCurrency GetPrice() => GetPriceOf(TimesBought);

    /// <summary>What the last purchase has cost.</summary>
    public ShopCurrency GetPricePaid() => GetPriceOf(TimesBought - 1);

    /// <summary>The part of the name before that of its A/B group; none when there is no group in it.</summary>
    public string? GetOfferTemplateId() => SegmentationId.IndexOf("-AB_", StringComparison.Ordinal) is >= 0 and var end ? SegmentationId[..end] : null;

    public string GetOfferTitleKey() =>
        IsFallbackOffer ? "primary_offer_4"
        : Offer?.DataOffer.TitleKey is { Length: > 0 } title ? title
        : ItemKey.Length > 0 ? ItemKey : ProductId;

    /// <summary>Names the product in reports.</summary>
    public string GetProductUniqueTitle(string testGroup)
    {
        if (SegmentationId.Length > 0)
            return SegmentationId;

        var title = Guid.TryParse(ProductId, out _) ? ItemKey : ProductId;
        return title.StartsWith("league", StringComparison.Ordinal) && testGroup.Length > 0 ? $"{title}-{testGroup}" : title;
    }

    /// <summary>Names the product in reports by what it gives.</summary>
    public string GetProductRewardsTitle() => string.Concat(Rewards.Select(static reward => string.Create(CultureInfo.InvariantCulture, $"-{reward.Type}:{reward.Category}:{reward.Amount}")));

    public override string ToString() => ProductId;

    /// <summary>Whoever looks at what changes with each purchase follows the player's offers.</summary>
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
