/*
 * Chooses the card template and style sheet with which a product is shown. Of handles locked slots
 * itself and otherwise asks GetTemplate and GetStyleSheetKey, which decide independently of each
 * other. GetTemplate goes from special products to general ones and hands skins, single rewards
 * and pairs with a character to helpers. Whatever matches no case gets the generic rewards card.
 */
using Game.Account.AbTests;
using Game.Account.Rewards;
using Protos;

namespace Game.Account.Shop;

/// <summary>A product's card and its style.</summary>
/// <param name="StyleSheetKey">Empty for the default style.</param>
public sealed record ShopProductVisual(ShopProductTemplateType TemplateType, string StyleSheetKey)
{
    /// <summary>
    /// A locked slot has no product data and so no rewards. Without this early exit it would end up
    /// as a generic rewards card.
    /// </summary>
    public static ShopProductVisual Of(ShopProduct product) => product.IsLocked ? new(ShopProductTemplateType.LockedProduct, "") : new(GetTemplate(product), GetStyleSheetKey(product));

    private static ShopProductTemplateType GetTemplate(ShopProduct product)
    {
        // Rewards is computed on each read, so the list is fetched once and passed on to the
        // helper for skins.
        var rewards = product.Rewards;
        // The first matching arm wins, so the order matters. A fallback offer stays generic even
        // if it holds a skin, and a skin together with treats is handled as a skin. A single
        // reward for which GetTemplateOfSingle returns null falls through to the generic card, as
        // do two characters, or three rewards without a skin or treats.
        return product switch
        {
            { IsPiggyBank: true } => ShopProductTemplateType.PiggyBank,
            _ when Find(rewards, static reward => reward.Category == RewardCategory.Subscription) != null => ShopProductTemplateType.Subscription,
            { IsFallbackOffer: true } => ShopProductTemplateType.OfferGenericRewards,
            { IsSpecialOffer: true, ProductId: "huge-0" } => ShopProductTemplateType.HugeOfferTwoChars,
            { IsSpecialOffer: true, ProductId: "huge-1" or "huge-2" } => ShopProductTemplateType.HugeOfferLotsOfTokens,
            { IsWeeklyCharOffer: true } => ShopProductTemplateType.WeeklyCharOffer,
            _ when Find(rewards, static reward => reward.IsSkin) is { } skin => GetTemplateOfSkin(skin, rewards),
            _ when Find(rewards, static reward => reward.Category == RewardCategory.Treats) != null => rewards.Count > 2 ? ShopProductTemplateType.OfferTreatsPlusLotsOfRewards : ShopProductTemplateType.OfferTreats,
            _ when rewards is [var single] && GetTemplateOfSingle(product, single) is { } template => template,
            _ when rewards.Count == 2 && rewards.Count(static reward => reward.IsCharacter) == 1 => GetTemplateWithCharacter(product, rewards.First(static reward => reward.IsCharacter)),
            _ => ShopProductTemplateType.OfferGenericRewards,
        };
    }

    /// <summary>
    /// Takes the first skin of the product and the whole reward list, since the card also depends
    /// on what accompanies the skin.
    /// </summary>
    private static ShopProductTemplateType GetTemplateOfSkin(Reward skin, IReadOnlyList<Reward> rewards)
    {
        // Only a random skin of rarity 0 ends here; one of another rarity goes on to the checks
        // below.
        if (skin is { Rarity: 0, UseRandomSkinAsset: true })
            return ShopProductTemplateType.OfferRandomSkin;

        if (skin.UseHugeRandomSkinAsset)
            return ShopProductTemplateType.OfferHugeRandomSkin;

        // Any rarity other than 0 counts as legendary, as in LegendarySkinReward and
        // GetStyleSheetKey.
        var isLegendary = skin.Rarity != 0;
        // Only characters and treats change the card. A skin with gold still gets the plain skin
        // card.
        if (Find(rewards, static reward => reward.IsCharacter || reward.Category == RewardCategory.Treats) == null)
            return isLegendary ? ShopProductTemplateType.OfferHugeSkin : ShopProductTemplateType.OfferSkin;

        // The number of rewards matters only for skins of rarity 0: a skin and a character make 2
        // and get OfferSkinAndChar, while adding gold makes 3 and selects the card for lots of
        // rewards.
        return isLegendary ? ShopProductTemplateType.OfferHugeSkinAndChar
            : rewards.Count < 3 ? ShopProductTemplateType.OfferSkinAndChar
            : ShopProductTemplateType.OfferSkinAndCharPlusLotsOfRewards;
    }

    /// <summary>
    /// The same reward gets another card depending on where it is sold. A chest in an event offer
    /// keeps the ordinary chest card, because only special offers outside events reach
    /// GetTemplateOfChestOffer. Null means that the category has no card of its own.
    /// </summary>
    private static ShopProductTemplateType? GetTemplateOfSingle(ShopProduct product, Reward reward) => reward.Category switch
    {
        RewardCategory.Character => product.IsDailyDeal ? ShopProductTemplateType.CharTokenProduct
            : reward.UseRandomCharacterAsset ? ShopProductTemplateType.OfferUnlockRandomChar
            : ShopProductTemplateType.OfferUnlockChar,
        RewardCategory.Chest => product.IsSpecialOffer && !product.IsEventOffer ? GetTemplateOfChestOffer(product.Account, reward.Type) : ShopProductTemplateType.ChestProduct,
        RewardCategory.Currency => product.IsSpecialOffer ? ShopProductTemplateType.OfferGenericRewards : ShopProductTemplateType.CurrencyProduct,
        RewardCategory.Item => product.IsDailyDeal ? ShopProductTemplateType.ItemTokenProduct
            : product.IsSpecialOffer && RewardUtils.IsUnlockItem(product.Account, reward) ? ShopProductTemplateType.OfferUnlockItem
            : ShopProductTemplateType.OfferGenericRewards,
        RewardCategory.Sticker => ShopProductTemplateType.StickerProduct,
        RewardCategory.Energy => product.IsSpecialEventOffer ? ShopProductTemplateType.SpecialEventOfferSingleEnergy
            : product.IsEventOffer ? ShopProductTemplateType.EnergyProduct
            : ShopProductTemplateType.OfferGenericRewards,
        _ => null,
    };

    /// <summary>
    /// For chest_10, an empty group name counts like the default group, and every other group gets
    /// the group A card.
    /// </summary>
    private static ShopProductTemplateType GetTemplateOfChestOffer(IAbTestGroups tests, string chest) => chest switch
    {
        "chest_8" => ShopProductTemplateType.BlackChest,
        "chest_10" => tests.GetAbTestGroupByKey("crate_content_revamp") is "" or "default" ? ShopProductTemplateType.LegendaryBlackChest : ShopProductTemplateType.LegendaryBlackChestGroupA,
        _ => ShopProductTemplateType.OfferGenericRewards,
    };

    /// <summary>
    /// Expects a product with two rewards, one of them the character. The unlock cards appear only
    /// in offers, and only if RewardUtils reports the character as an unlock for this player.
    /// </summary>
    private static ShopProductTemplateType GetTemplateWithCharacter(ShopProduct product, Reward character) =>
        !product.IsOffer || !RewardUtils.IsUnlockChar(product.Account, character) ? ShopProductTemplateType.OfferGenericRewards
        : character.UseRandomCharacterAsset ? ShopProductTemplateType.OfferCharGachaPlusRewards
        : ShopProductTemplateType.OfferUnlockCharAndExtraReward;

    /// <summary>
    /// A style set in the product data beats everything else. Daily deals stop before the skin and
    /// event checks, so they keep the default style unless they have their own. A legendary skin in
    /// an event offer uses the skin's style rather than the event's.
    /// </summary>
    private static string GetStyleSheetKey(ShopProduct product) =>
        product.ProductData?.Visual?.StyleSheetKey is { Length: > 0 } own ? own
        : product.IsDailyDeal ? ""
        : Find(product.Rewards, static reward => reward is { IsSkin: true, Rarity: not 0 }) is { } skin ? skin.LegendarySkinStyleSheetKey()
        : product.IsEventOffer ? product.EventKey
        : "";

    /// <summary>The first matching reward. Called while the shop scrolls, so it must not allocate memory.</summary>
    private static Reward? Find(IReadOnlyList<Reward> rewards, Func<Reward, bool> isSo)
    {
        // Indexing avoids the enumerator object that foreach would create through the interface.
        // Callers pass static lambdas, which capture nothing and need no new delegate per call.
        for (var i = 0; i < rewards.Count; i++)
        {
            if (isSo(rewards[i]))
                return rewards[i];
        }

        return null;
    }
}
