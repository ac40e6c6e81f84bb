using Game.Account.BattlePass;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Stickers;
using Protos;

namespace Game.Account.Rewards;

/// <summary>Evaluates rewards for a player, and sorts them for display.</summary>
public static class RewardUtils
{
    private const int Energy = 21;
    private const int Currency = 22;
    private const int Seasonal = 23;
    private const int Collections = 24;
    private const int Rest = 25;

    /// <summary>True for a character that the player lacks.</summary>
    public static bool IsUnlockChar(PlayerAccount account, Reward reward) => reward.IsCharacter && !CharacterRules.Has(account, reward.Type);

    /// <summary>True for an item that the receiving character lacks.</summary>
    public static bool IsUnlockItem(PlayerAccount account, Reward reward) => reward.IsItem && !ItemRules.Has(account, reward.Type, reward.ReceiverChar);

    /// <summary>True if the player lacks the reward or can have more of it. The reward must be drawn already.</summary>
    public static bool CanUse(PlayerAccount account, Reward reward) => reward.Category switch
    {
        RewardCategory.Character => !CharacterRules.Has(account, reward.Type) || (!reward.IsWholeCharacter && CharacterRules.WantsTokens(account, reward.Type)),
        RewardCategory.Treats => CharacterRules.WantsTreats(account, reward.Type),
        RewardCategory.Item => !(ItemRules.Find(account, reward.Type, reward.ReceiverChar)?.Level >= account.Config.ItemConfig.MaxLevel),
        RewardCategory.Sticker => !StickerRules.Has(account, reward.Type),
        RewardCategory.Skin => !CharacterRules.KeepsSkin(account, reward.Type, reward.Amount),
        RewardCategory.PrimalInstinct => !CharacterRules.HasPrimalInstinct(account, reward.ReceiverChar, reward.Type),
        RewardCategory.BattlePassPoints => !BattlePassRules.IsComplete(account),
        _ => true,
    };

    /// <summary>True if the only reward is tokens for something that the player already has.</summary>
    public static bool IsRewardSingleRepeatedCharOrItem(PlayerAccount account, IReadOnlyList<Reward> rewards) =>
        rewards is [var reward]
        && ((reward.IsCharacter && CharacterRules.Has(account, reward.Type)) || (reward.IsItem && ItemRules.Has(account, reward.GetKeyOrType(), reward.ReceiverChar)));

    public static bool IsLockedSingleCharOrItem(PlayerAccount account, IReadOnlyList<Reward> rewards) =>
        rewards is [var reward] && (IsUnlockChar(account, reward) || (IsUnlockItem(account, reward) && reward.Type.Length > 0 && reward.ReceiverChar.Length > 0));

    public static bool IsRewardSingleSoftOrHardCurrency(IReadOnlyList<Reward> rewards) => rewards is [{ IsSoftCurrency: true } or { IsHardCurrency: true }];

    public static bool IsRewardSingleEnergy(IReadOnlyList<Reward> rewards) => rewards is [{ IsEnergy: true }];

    /// <summary>Sorts rewards from the most to the least exciting. Amounts of the same currency are added up.</summary>
    public static List<Reward> Sort(PlayerAccount account, IEnumerable<Reward> rewards, long now)
    {
        var places = rewards.Select(reward => (Reward: reward, Place: GetPlace(account, reward, now))).ToArray();
        return
        [
            .. from entry in places.Where(static entry => entry.Place is not (Currency or Seasonal)).Concat(Merge(places, Currency)).Concat(Merge(places, Seasonal))
               orderby entry.Place, entry.Reward.IsItem ? GetOwnership(account, entry.Reward) : 0, entry.Place == Energy ? entry.Reward.Type : ""
               select entry.Reward,
        ];
    }

    /// <summary>Adds a reward to a list. Equal rewards are merged, except skins and new things that are drawn one by one.</summary>
    public static void Add(ICollection<Reward> rewards, Reward reward)
    {
        var same = reward.IsSkin || reward.Type == ProtoRewardExtension.Locked ? null : rewards.FirstOrDefault(other =>
            other.Category == reward.Category && other.Type == reward.Type && other.Rarity == reward.Rarity && other.ReceiverChar == reward.ReceiverChar);
        if (same != null)
            same.Amount += reward.Amount;
        else
            rewards.Add(reward.Clone());
    }

    private static int GetPlace(PlayerAccount account, Reward reward, long now) => reward switch
    {
        { IsCollectionsReward: true } => Collections,
        { IsItem: true, Rarity: >= 4 } => 1,
        { IsPrimalInstinct: true } => 2,
        { IsCharacter: true } => reward.IsOrWasLocked || (IsUnlockChar(account, reward) && account.Config.CharacterConfig.CharExists(reward.Type, now)) ? 3 : 20,
        { Category: RewardCategory.Treats } => 4,
        { IsChestReward: true } => GetPlaceOfChest(reward.Type),
        { IsSkin: true } => reward.Rarity != 0 ? 7 : 12,
        { IsItem: true, Rarity: 3 } => 9,
        { IsItem: true, Rarity: 2 } => 14,
        { IsSticker: true } => 16,
        { IsItem: true, Rarity: 1 } => 17,
        { IsEnergy: true } => Energy,
        { IsCurrency: true } => Currency,
        { IsSeasonal: true } => Seasonal,
        _ => Rest,
    };

    private static int GetPlaceOfChest(string type) => type switch
    {
        "chest_8" => 5,
        "chest_7" => 6,
        "chest_6" => 8,
        "chest_5" => 10,
        "chest_4" => 11,
        "chest_3" => 13,
        "chest_2" => 15,
        "chest_1" => 18,
        "chest_0" => 19,
        _ => Rest,
    };

    private static int GetOwnership(PlayerAccount account, Reward item) =>
        item.Type.Length == 0 || item.ReceiverChar.Length == 0 ? 0 : IsUnlockItem(account, item) ? 1 : 2;

    private static IEnumerable<(Reward Reward, int Place)> Merge(IEnumerable<(Reward Reward, int Place)> entries, int place) =>
        from entry in entries
        where entry.Place == place
        group entry.Reward by entry.Reward.Type into same
        let first = same.First()
        select (same.Skip(1).Any() ? new Reward
        {
            Category = first.Category,
            Type = first.Type,
            Key = first.Key,
            Rarity = first.Rarity,
            TypeOrigin = first.TypeOrigin,
            Amount = (uint)Math.Min(uint.MaxValue, same.Sum(static reward => (long)reward.Amount)),
        } : first, place);
}
