using Game.Account.Characters;
using Game.Account.Missions;
using Protos;

namespace Game.Account.Items;

/// <summary>Gives characters items and upgrades them with tokens. Each item belongs to one character.</summary>
public static class ItemRules
{
    public static DataItem? Find(PlayerAccount account, string itemKey, string charId) => account.Items.Data.Items.FirstOrDefault(item => item.Key == itemKey && item.BelongsTo == charId);

    public static bool Has(PlayerAccount account, string itemKey, string charId) => Find(account, itemKey, charId) != null;

    /// <summary>Gives tokens of an item, and the item itself if the character lacks it.</summary>
    /// <returns>False if the item does not exist.</returns>
    public static bool Earn(PlayerAccount account, string itemKey, string charId, int tokens, long now)
    {
        var config = account.Config.ItemConfig;
        var rarity = config.GetRarity(itemKey);
        if (tokens < 0 || charId.Length == 0 || config.GetMinLevel(rarity) is not { } minLevel)
            return false;

        if (Find(account, itemKey, charId) is not { } item)
            account.Items.Data.Items.Add(item = new DataItem { Key = itemKey, BelongsTo = charId, Level = (uint)minLevel, IsNew = true });

        if (tokens > 0)
            Fill(account, item, rarity, (int)item.Amount + tokens, now);

        account.Items.Touch();
        return true;
    }

    /// <summary>Removes the mark of a new item once the player has seen it with any character.</summary>
    public static void See(PlayerAccount account, string itemKey)
    {
        foreach (var item in account.Items.Data.Items)
            item.IsNew &= item.Key != itemKey;

        account.Items.Touch();
    }

    private static void Fill(PlayerAccount account, DataItem item, MetagameRarityType rarity, int tokens, long now)
    {
        var config = account.Config.ItemConfig;
        while (config.GetUpgradeAmount(rarity, (int)item.Level) is { } needed && tokens >= needed)
        {
            tokens -= needed;
            item.Level++;
            account.Tell(new ItemUpgraded(item.Clone()));
            MissionRules.Count(account, MetagameMissionsType.UpgradeItems, 1, now);
        }

        // Tokens beyond the last level are kept, up to the item's maximum.
        item.Amount = (uint)Math.Min(tokens, config.GetMaxAmount(item.Key));
    }
}
