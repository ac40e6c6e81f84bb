using System.Globalization;
using Game.Account.Characters;
using Game.Account.Shop;
using Protos;

namespace Game.Account.Rewards;

/// <summary>Classifies rewards, and sums up lists of them.</summary>
public static class ProtoRewardExtension
{
    /// <summary>Until it is drawn, the type of something that the player does not have yet.</summary>
    public const string Locked = "locked";

    /// <summary>Until it is drawn, the type of something that the player already has.</summary>
    public const string Unlocked = "unlocked";

    /// <summary>Until it is drawn, the type of something that the player already has, or of something new if there is none.</summary>
    public const string PreferUnlocked = "prefer_unlocked";

    public const string PackIdKey = "packID";
    public const string CardIndexKey = "cardIndex";

    /// <summary>The currency that unlocks places on the saga map.</summary>
    public const string SagaMapStar = "SagaMapStar";

    private const string Gold = "soft";
    private const string Gems = "hard";
    private const string NewCharacterPicture = "icon_new_char";

    extension(Reward reward)
    {
        public bool IsChestReward => reward.Category == RewardCategory.Chest;
        public bool IsCharacter => reward.Category == RewardCategory.Character;
        public bool IsItem => reward.Category == RewardCategory.Item;
        public bool IsSkin => reward.Category == RewardCategory.Skin;
        public bool IsSticker => reward.Category == RewardCategory.Sticker;
        public bool IsSeasonal => reward.Category == RewardCategory.Seasonal;
        public bool IsEnergy => reward.Category == RewardCategory.Energy;
        public bool IsBomb => reward.Category == RewardCategory.Bomb;
        public bool IsBlastPick => reward.Category == RewardCategory.BlastPick;
        public bool IsCurrency => reward.Category == RewardCategory.Currency;
        public bool IsPrimalInstinct => reward.Category == RewardCategory.PrimalInstinct;
        public bool IsUnlockedFeature => reward.Category == RewardCategory.UnlockFeature;
        public bool IsSoftCurrency => reward.IsCurrency && reward.Type == Gold;
        public bool IsSagaMapStar => reward.IsCurrency && reward.Type == SagaMapStar;
        public bool IsHardCurrency => reward.IsCurrency && reward.Type == Gems;

        public bool IsTypeLockedOrUnlocked => reward.Type is Locked or Unlocked;

        /// <summary>True if the reward has not been drawn yet.</summary>
        public bool IsRandomReward => reward.Type is Locked or Unlocked or PreferUnlocked;

        public bool IsRandomCharacter => reward is { IsCharacter: true, Type: Locked };

        /// <summary>True for tokens of one of the player's characters.</summary>
        public bool IsToken => reward is { IsCharacter: true, Type: Unlocked };

        public bool IsSpecificCharacter => reward.IsCharacter && !reward.IsRandomReward;
        public bool IsNewCharacter => reward.IsCharacter && reward.IsOrWasLocked;

        /// <summary>True for a character itself, false for tokens of a character that the player has.</summary>
        public bool IsWholeCharacter => reward.IsCharacter && (reward.IsOrWasLocked || reward is { Amount: <= 1, IsRandomReward: false, TypeOrigin: "" });

        public bool IsSpecificCharToken => reward.IsCharacter && reward.Amount >= 2 && !reward.IsTypeLockedOrUnlocked;
        public bool IsSpecificItemToken => reward.IsItem && !reward.IsRandomReward;
        public bool IsSpecificToken => reward.IsSpecificCharToken || reward.IsSpecificItemToken;
        public bool IsRandomSkin => reward.IsSkin && reward.IsRandomReward;
        public bool IsSpecificSkin => reward.IsSkin && !reward.IsRandomReward;
        public bool UseRandomCharacterAsset => reward is { IsCharacter: true, Key: NewCharacterPicture };
        public bool UseRandomSkinAsset => reward is { IsSkin: true, TypeOrigin: Locked };
        public bool UseHugeRandomSkinAsset => reward is { UseRandomSkinAsset: true, Rarity: 1 };
        public bool UseRandomPrimalInstinctAsset => reward is { IsPrimalInstinct: true, TypeOrigin: Locked };
        public bool HasReceiverChar => reward.ReceiverChar is not ("" or Locked or Unlocked);

        public bool ShouldShowAmount =>
            reward.Category is RewardCategory.Chest or RewardCategory.Currency or RewardCategory.Item or RewardCategory.Seasonal or RewardCategory.Energy
            || reward is { IsCharacter: true, Amount: > 1 };

        public bool IsCollectionsPack => reward.Category == RewardCategory.Pack;
        public bool IsCollectionsCard => reward.Category == RewardCategory.Card;

        /// <summary>True for a reward that a pack gives instead of a card that the player already has.</summary>
        public bool IsCollectionsDuplicate => !reward.IsCollectionsPack && !reward.IsCollectionsCard && reward.TryGetPackId(out _);

        public bool IsCollectionsReward => reward.IsCollectionsPack || reward.IsCollectionsCard || reward.IsCollectionsDuplicate;

        /// <summary>True for something new to the player, drawn or not.</summary>
        public bool IsOrWasLocked => reward.Type == Locked || reward.TypeOrigin == Locked;

        /// <summary>The amount of the reward. A skin's amount field holds the skin's number, so it counts as one.</summary>
        public uint GetAmount() => reward.IsSkin || reward.IsPrimalInstinct ? 1 : reward.Amount;

        public MetagameRarityType GetItemRarity() => reward.Rarity switch
        {
            1 => MetagameRarityType.Common,
            2 => MetagameRarityType.Rare,
            3 => MetagameRarityType.Epic,
            4 => MetagameRarityType.Unique,
            _ => MetagameRarityType.None,
        };

        public string GetCharOfItem() => reward.IsItem ? reward.ReceiverChar : "";

        public string GetKeyOrType() => reward.Key.Length > 0 ? reward.Key : reward.Type;

        public string LegendarySkinStyleSheetKey() => $"{reward.Type}_{reward.Amount}";

        public string LogString() => $"Category: {reward.Category} Key: {reward.Key} Type: {reward.Type} Amount: {reward.Amount} ReceiverChar: {reward.ReceiverChar}";

        /// <param name="value">Empty if the metadata lacks the key.</param>
        public bool TryGetValueFromRewardMetadata(string key, out string value)
        {
            value = "";
            if (reward.Metadata?.Data.TryGetValue(key, out var found) != true)
                return false;

            value = found!;
            return true;
        }

        public bool TryGetPackId(out string packId) => reward.TryGetValueFromRewardMetadata(PackIdKey, out packId);

        /// <param name="cardId">The highest possible number if the reward is no card.</param>
        public bool TryGetCardId(out ulong cardId)
        {
            if (reward.TryGetValueFromRewardMetadata(CardIndexKey, out var text) && ulong.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out cardId))
                return true;

            cardId = ulong.MaxValue;
            return false;
        }

        public void RemovePackIDAttribute() => reward.Metadata?.Data.Remove(PackIdKey);

        /// <summary>The key of the reward's picture.</summary>
        /// <param name="useTypeOrigin">True to show a reward that was drawn at random as still unknown.</param>
        public string GetSpriteKey(bool useTypeOrigin)
        {
            var isRandom = reward.Type == Locked || (useTypeOrigin && reward.TypeOrigin == Locked);
            return reward.Category switch
            {
                RewardCategory.Character => isRandom ? NewCharacterPicture : "char_tag",
                RewardCategory.Currency => reward.Key.Length > 0 ? reward.Key : $"trophy_road_{reward.Type}",
                RewardCategory.Item => $"item_tag_{(MetagameRarityType)reward.Rarity}".ToLowerInvariant(),
                RewardCategory.Sticker => isRandom || reward.Type.Length == 0 ? "sticker_random" : reward.Type,
                RewardCategory.Chest or RewardCategory.Energy or RewardCategory.Pack or RewardCategory.Card => reward.Type,
                RewardCategory.Skin when isRandom => reward.Rarity != 0 ? "random_skin_legendary" : "random_skin",
                RewardCategory.Skin => $"{reward.Type}_skin_{reward.Amount}",
                RewardCategory.Seasonal => $"currency_event_{reward.Type}".ToLowerInvariant(),
                RewardCategory.BlastPick => "blast_pick",
                _ => reward.Key,
            };
        }
    }

    /// <summary>The key of the picture for an amount of currency: that of the largest shop pack that is not larger than the amount.</summary>
    public static string GetShopCurrencySpriteKey(this Reward reward, MetagameStoreConfig store)
    {
        if (!reward.IsCurrency || reward.Key.Length > 0)
            return reward.Key;

        for (var i = store.CurrencyRewards.Count - 1; i >= 0; i--)
        {
            if (store.CurrencyRewards[i] is var pack && pack.Type == reward.Type && pack.Amount <= reward.Amount)
                return pack.Key.Length > 0 ? pack.Key : reward.GetSpriteKey(useTypeOrigin: true);
        }

        return reward.GetSpriteKey(useTypeOrigin: true);
    }

    extension(IEnumerable<Reward> rewards)
    {
        public int GetGoldRewards() => rewards.SumOf(static reward => reward.IsSoftCurrency);
        public int GetGemRewards() => rewards.SumOf(static reward => reward.IsHardCurrency);
        public int GetEnergyRewards() => rewards.SumOf(static reward => reward.IsEnergy);
        public int GetBlastPickRewards() => rewards.SumOf(static reward => reward.IsBlastPick);

        /// <summary>The rewards of one category, in the same order.</summary>
        public List<Reward> Of(RewardCategory category) => [.. rewards.Where(reward => reward.Category == category)];

        public bool HasUnlockedFeature(string featureName) => rewards.Any(reward => reward.IsUnlockedFeature && reward.Type == featureName);

        public bool HasPackReward => rewards.Any(static reward => reward.IsCollectionsPack);

        public (List<Reward> Chests, List<Reward> Others) SplitByChestAndChestlessRewards() =>
            ([.. rewards.Where(static reward => reward.IsChestReward)], [.. rewards.Where(static reward => !reward.IsChestReward)]);

        /// <summary>Separates the rewards of card collections from the others.</summary>
        public List<Reward> FilterOutCollectionsRewards(out List<Reward> collectionsRewards)
        {
            collectionsRewards = [.. rewards.Where(static reward => reward.IsCollectionsReward)];
            return [.. rewards.Where(static reward => !reward.IsCollectionsReward)];
        }

        private int SumOf(Func<Reward, bool> isCounted) => (int)Math.Min(int.MaxValue, rewards.Where(isCounted).Sum(static reward => (long)reward.Amount));
    }

    /// <summary>The rewards of a product. In economy group one, they may depend on the player's league.</summary>
    public static IReadOnlyList<Reward> GetRewards(this Product product, bool isEconomyGroupOne, int playerLeague) =>
        isEconomyGroupOne && playerLeague >= 0 && product.RewardsByPlayerLeague.TryGetValue((uint)playerLeague, out var ofLeague) ? ofLeague.Rewards : product.Rewards;

    /// <summary>Compares rewards by rarity, rarest first.</summary>
    public static int SortRewardsByRarest(Reward left, Reward right) => right.Rarity.CompareTo(left.Rarity);
}
