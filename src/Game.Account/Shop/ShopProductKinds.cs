/*
 * Answers yes-or-no questions about a product, and picks its price button's style, from the
 * rewards and offer flags that ShopProduct computes. Nothing is stored here, so each read
 * evaluates the product's rewards again for the player's current league and group. The tests named
 * Has look for one matching reward among several, while the list patterns match only a product
 * with exactly one reward.
 */
using Game.Account.Rewards;
using Protos;

namespace Game.Account.Shop;

/// <summary>Classifies products by their rewards.</summary>
public static class ShopProductKinds
{
    extension(ShopProduct product)
    {
        public bool IsSubscription => product.Has(static reward => reward.Category == RewardCategory.Subscription);
        public bool HasCharacter => product.Has(static reward => reward.IsCharacter);
        public bool IsRandomCharacter => product.Has(static reward => reward.UseRandomCharacterAsset);
        public bool HasRandomSkin => product.Has(static reward => reward.UseRandomSkinAsset);
        public bool HasAnySkin => product.Has(static reward => reward.IsSkin);
        public bool HasAnyChests => product.Has(static reward => reward.IsChestReward);
        // The count check is needed because All is true for an empty list, which is what a locked
        // slot has.
        public bool HasOnlyPacks => product.Rewards.Count > 0 && product.Rewards.All(static reward => reward.IsCollectionsPack);

        /// <summary>True if only the server knows what the player will get.</summary>
        public bool IsSurprise => product.Has(static reward => reward.IsCollectionsPack || RandomRewards.NeedsDraw(reward));

        public bool IsSingleChestIgnoreOffer => product.Rewards is [{ IsChestReward: true }];
        // ShopRules reads Rewards[0] after this check, which relies on the pattern guaranteeing
        // exactly one reward.
        public bool IsSingleChest => !product.IsOffer && product.IsSingleChestIgnoreOffer;
        public bool IsSingleEmoteIgnoreOffer => product.Rewards is [{ IsSticker: true }];
        public bool IsSingleEnergyOffer => product.Rewards is [{ IsEnergy: true }];
        public bool IsSingleEnergyIgnoreOffer => product.IsSingleEnergyOffer && !product.IsSpecialEventOffer;
        public bool IsSingleEnergySpecialOffer => product.IsSingleEnergyOffer && product.IsSpecialEventOffer;
        public bool IsSimpleEventChest => product.IsEventOffer && product.IsSingleChestIgnoreOffer;
        public bool IsSimpleEventEnergy => product.IsEventOffer && product.IsSingleEnergyIgnoreOffer;
        // Energy counts here only outside special event offers. A special event offer with a
        // single energy reward is therefore not simple, and ShouldHighlightPrice is true for it.
        public bool IsSimpleEventProduct => product.IsEventOffer && (product.IsSingleChestIgnoreOffer || product.IsSingleEmoteIgnoreOffer || product.IsSingleEnergyIgnoreOffer);
        public bool IsBlackChest => product.Rewards is [{ Type: "chest_8" }];
        public bool IsLegendaryBlackChest => product.Rewards is [{ Type: "chest_10" }];
        // A daily deal for currency still counts if it has a price, because only products with an
        // Offer are special offers.
        public bool IsCurrencyPackage => product.Rewards is [{ IsCurrency: true }] && !product.IsSpecialOffer && !product.IsFree;

        /// <summary>The first legendary skin; null if there is none.</summary>
        public Reward? LegendarySkinReward => product.Rewards.FirstOrDefault(static reward => reward is { IsSkin: true, Rarity: not 0 });

        /// <summary>True if the price button is highlighted.</summary>
        public bool ShouldHighlightPrice => product.IsFree || (product.IsEventOffer ? !product.IsSimpleEventProduct : product.IsSpecialOffer);

        /// <summary>The style of the price button.</summary>
        public string ShopVisualKey => product.IsEventOffer ? product.EventKey : product.IsSpecialOffer ? "golden" : "default";

        private bool Has(Func<Reward, bool> isSo) => product.Rewards.Any(isSo);
    }
}
