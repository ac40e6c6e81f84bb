/*
 * Compares an account with its configuration and yields a Reward for each thing missing. The
 * queries are lazy: they read the account while being enumerated, so a caller that grants rewards
 * meanwhile should copy the list first. The given animals are enumerated repeatedly and must allow
 * that.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Rewards;
using Game.Account.Stickers;
using Protos;

namespace Game.Screens.Cheats;

/// <summary>Lists the rewards of a kind, or up to a level, that a player still lacks.</summary>
/// <param name="charIds">The animals to which the rewards belong.</param>
public sealed class WantedRewards(PlayerAccount account, long now, IEnumerable<string> charIds)
{
    /// <summary>
    /// Serves both as the tier to search and as the rarity written to the reward.
    /// </summary>
    private const uint Legendary = 1;

    /// <summary>
    /// Yields tier 0 before tier 1, and only skins of the given animals.
    /// </summary>
    public IEnumerable<Reward> Skins =>
        from tier in (uint[])[0, Legendary]
        from skin in RandomRewards.FindSkins(account, tier, now)
        where charIds.Contains(skin.CharId)
        select new Reward { Category = RewardCategory.Skin, Type = skin.CharId, Amount = skin.SkinId, Rarity = tier };

    /// <summary>
    /// Ignores the given animals, since stickers are compared for the account as a whole.
    /// </summary>
    public IEnumerable<Reward> Stickers =>
        from sticker in account.Config.StickerConfig.Stickers
        where !StickerRules.Has(account, sticker.Key)
        select new Reward { Category = RewardCategory.Sticker, Type = sticker.Key, Amount = 1 };

    /// <summary>
    /// Skips animals that the player lacks, so unlock those first to receive their instincts.
    /// </summary>
    public IEnumerable<Reward> PrimalInstincts =>
        from charId in charIds
        let instinct = CharacterRules.GetPrimalInstinct(charId)
        where CharacterRules.Has(account, charId) && !CharacterRules.HasPrimalInstinct(account, charId, instinct)
        select new Reward { Category = RewardCategory.PrimalInstinct, Type = instinct, ReceiverChar = charId, Amount = 1 };

    /// <summary>The animals, each with the tokens that it needs for a level.</summary>
    public IEnumerable<Reward> CharactersUpTo(int level) =>
        from charId in charIds
        let lacks = account.Config.CharacterUpgradeConfig.PowerUnitsRequiredByLevel(level) - (int)(CharacterRules.Find(account, charId)?.Amount ?? 0)
        where lacks > 0 || !CharacterRules.Has(account, charId)
        select Tokens(charId, Math.Max(1, lacks));

    /// <summary>The items of those given animals that the player has.</summary>
    public IEnumerable<Reward> ItemsUpTo(int level) =>
        from charId in charIds
        where CharacterRules.Has(account, charId)
        from key in account.Config.ItemConfig.Keys
        where account.Config.ItemConfig.IsItemEnabled(key, now) && account.Config.ItemConfig.IsAllowedToUse(key, charId)
        let item = ItemRules.Find(account, key, charId)
        let lacks = CountTokens(key, (int?)item?.Level, level) - (int)(item?.Amount ?? 0)
        where lacks > 0 || item == null
        select new Reward { Category = RewardCategory.Item, Type = key, ReceiverChar = charId, Amount = (uint)Math.Max(1, lacks) };

    /// <summary>
    /// The amount must not be negative, because the cast to uint would turn it into a huge number.
    /// CharactersUpTo passes at least 1, so even an animal that needs no tokens for the level gets
    /// unlocked.
    /// </summary>
    public static Reward Tokens(string charId, int amount) => new() { Category = RewardCategory.Character, Type = charId, Amount = (uint)amount };

    private int CountTokens(string item, int? from, int level)
    {
        var config = account.Config.ItemConfig;
        var rarity = config.GetRarity(item);
        // An item not yet owned starts at the lowest level of its rarity; if none is configured,
        // it starts at the target and costs 0.
        var first = from ?? config.GetMinLevel(rarity) ?? level;
        // Adds the cost of each step below the target: from 3 to 6 it sums steps 3, 4 and 5. At or
        // above the target the count is clamped to 0, as Range throws on negative counts. Steps
        // without a configured amount cost nothing.
        return Enumerable.Range(first, Math.Max(0, level - first)).Sum(step => config.GetUpgradeAmount(rarity, step) ?? 0);
    }
}
