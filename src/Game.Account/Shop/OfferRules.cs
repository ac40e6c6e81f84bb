using Game.Account.Characters;
using Game.Account.Collections;
using Game.Account.Events;
using Game.Account.Items;
using Game.Account.Rewards;
using Game.Account.Stickers;
using Protos;

namespace Game.Account.Shop;

/// <summary>Finds a player's offers, and checks whether the player can use them.</summary>
public static class OfferRules
{
    private static readonly string[] AskedFor = [OfferBundles.Contextual, OfferBundles.Public];

    /// <summary>Replaces the offers that the server assigns by itself. Requested offers are kept.</summary>
    public static void TakeOver(PlayerAccount account, DataOfferBundles offers)
    {
        var all = offers.Clone();
        foreach (var kind in AskedFor)
        {
            all.OfferBundles.Remove(kind);
            if (account.Offers.Data.OfferBundles.TryGetValue(kind, out var bundle))
                all.OfferBundles.Add(kind, bundle);
        }

        account.Offers.Replace(all);
    }

    /// <summary>The offers that the server assigns by itself.</summary>
    public static DataOfferBundles GetAssigned(PlayerAccount account)
    {
        var assigned = account.Offers.Data.Clone();
        foreach (var kind in AskedFor)
            assigned.OfferBundles.Remove(kind);

        return assigned;
    }

    /// <summary>Stores a bundle in place of the previous one with the same key.</summary>
    public static void Set(PlayerAccount account, string key, DataOfferBundle bundle)
    {
        if (account.Offers.Data.OfferBundles.TryGetValue(key, out var last) && last.Equals(bundle))
            return;

        account.Offers.Data.OfferBundles.Remove(key);
        account.Offers.Data.OfferBundles.Add(key, bundle);
        account.Offers.Touch();
    }

    /// <summary>The key under which an offer from a live-ops action is stored; null
    /// for an unknown type. Only scheduled offers have a key of their own.</summary>
    public static string? FindKeyOfLiveOpsOffer(string type, string offerId) => type switch
    {
        OfferBundles.Huge or OfferBundles.League => type,
        OfferBundles.Scheduled => $"scheduledLiveOps-{offerId}",
        _ => null,
    };

    /// <summary>The player's daily deals, without slots that are still locked.</summary>
    public static IEnumerable<ShopProduct> GetDailyDeals(PlayerAccount account) =>
        account.Offers.Data.OfferBundles.TryGetValue(OfferBundles.Daily, out var bundle)
            ? bundle.Offers.Where(IsDailyDeal).Select(deal => new ShopProduct(account, deal.Product, ShopSections.DailyOffers) { Deal = deal })
            : [];

    /// <summary>The offers of a kind, without daily deals. A bundle with an offer that the client cannot show is left out completely.</summary>
    public static IEnumerable<MetagameOffer> GetOffers(PlayerAccount account, string kind, long now) =>
        from bundle in account.Offers.Data.OfferBundles
        where bundle.Key == kind || (kind is OfferBundles.Scheduled or OfferBundles.SpecialAccess or OfferBundles.Event && bundle.Key.StartsWith(kind, StringComparison.Ordinal))
        where IsValid(account, bundle.Value, now)
        from offer in bundle.Value.Offers
        where kind != OfferBundles.Daily || !IsDailyDeal(offer)
        select new MetagameOffer(account, offer, kind is OfferBundles.Contextual or OfferBundles.Public ? "" : kind, (long)bundle.Value.Expiration);

    /// <summary>Finds an offer or a daily deal by id; null if the player does not have it, or it has ended.</summary>
    public static ShopProduct? Find(PlayerAccount account, string offerId, long now)
    {
        foreach (var (key, bundle) in account.Offers.Data.OfferBundles)
        {
            if ((long)bundle.Expiration > now && bundle.Offers.FirstOrDefault(offer => offer.Product?.Id == offerId) is { } found)
            {
                return key == OfferBundles.Daily && IsDailyDeal(found)
                    ? new ShopProduct(account, found.Product, ShopSections.DailyOffers) { Deal = found }
                    : new MetagameOffer(account, found, key, (long)bundle.Expiration).OfferProduct;
            }
        }

        return null;
    }

    /// <summary>The record of an offer, which counts its purchases; null if the list does not have it.</summary>
    public static DataOffer? FindDeal(DataOfferBundles offers, string offerId) =>
        offers.OfferBundles.Values.SelectMany(static bundle => bundle.Offers).FirstOrDefault(offer => offer.Product?.Id == offerId);

    /// <summary>Counts a purchase, which may make the offer sold out.</summary>
    public static void CountPurchase(ShopProduct product)
    {
        if (product.Deal is not { } deal)
            return;

        deal.TimesBought = Math.Min(product.MaxPurchases, product.TimesBought + 1);
        if (product.CanSoldOut && (product.MaxPurchases == 0 || product.IsSoldOut))
            deal.Bought = true;

        product.Account.Offers.Touch();
    }

    /// <summary>True if the player can use all rewards of the product. Nobody is asked to pay for cards that an album already has.</summary>
    public static bool IsOfUse(ShopProduct product, long now) =>
        product.Rewards.All(reward => IsOfUse(product.Account, reward, now))
        && (product.IsFree || !product.Rewards.Any(static reward => reward.IsCollectionsPack) || !CollectionRules.IsComplete(product.Account, now));

    /// <summary>True if the player lacks the reward, or can have more of it.</summary>
    public static bool IsOfUse(PlayerAccount account, Reward reward, long now)
    {
        if (RandomRewards.NeedsDraw(reward))
            return true;

        var config = account.Config;
        var exists = reward.Category switch
        {
            RewardCategory.Character => config.CharacterConfig.CharExists(reward.Type, now),
            RewardCategory.Item => config.ItemConfig.HasItemConfig(reward.Type) && reward.ReceiverChar.Length > 0,
            RewardCategory.Sticker => config.StickerConfig.StickerExists(reward.Type),
            RewardCategory.Skin => config.CharacterConfig.CharAndSkinExists(reward.Type, reward.Amount, now),
            RewardCategory.PrimalInstinct => reward.ReceiverChar.Length > 0,
            RewardCategory.Energy => EventEnergyRules.IsOfUse(account, now),
            _ => true,
        };
        return exists && RewardUtils.CanUse(account, reward);
    }

    /// <summary>Sorts by priority, highest first. If priorities are equal, later offers come first.</summary>
    public static List<MetagameOffer> SortByPriority(IEnumerable<MetagameOffer> offers) => [.. offers.Reverse().OrderByDescending(static offer => offer.Priority)];

    /// <summary>Groups event offers by style and reward. Within a group, cheaper offers come first.</summary>
    public static List<MetagameOffer> SortEventOffers(IEnumerable<MetagameOffer> offers) =>
    [
        .. from offer in offers
           let product = offer.OfferProduct
           orderby product.ProductData?.Visual?.StyleSheetKey descending,
               product.Rewards.Count == 0 ? -1 : (int)product.Rewards[0].Category,
               product.IsIap,
               product.BuyInfo?.Price ?? 0,
               offer.Expiration descending
           select offer,
    ];

    private static bool IsDailyDeal(DataOffer offer) => offer.Section is not (ShopSections.Primary or ShopSections.Skin);

    private static bool IsValid(PlayerAccount account, DataOfferBundle bundle, long now) =>
        bundle.Offers.All(offer => offer.Product != null && new ShopProduct(account, offer.Product, "").Rewards.All(reward => CanBeShown(account, reward, now)));

    private static bool CanBeShown(PlayerAccount account, Reward reward, long now) => reward.Category switch
    {
        RewardCategory.Character => reward.IsTypeLockedOrUnlocked || account.Config.CharacterConfig.CharExists(reward.Type, now),
        RewardCategory.Skin => reward.IsRandomSkin || reward.UseRandomSkinAsset || account.Config.CharacterConfig.CharAndSkinExists(reward.Type, reward.Amount, now),
        RewardCategory.Bomb or RewardCategory.BlastPick or RewardCategory.Empty => false,
        _ => true,
    };
}
