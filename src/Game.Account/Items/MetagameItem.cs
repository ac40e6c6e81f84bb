using Game.Account.Characters;
using Protos;

namespace Game.Account.Items;

/// <summary>A live view of an item in an account.</summary>
public sealed record MetagameItem(PlayerAccount Account, string Key, string CharKey) : IUpgradable
{
    private static readonly DataItem Unknown = new();

    public string KeyWithCharPrefix => $"{CharKey}_{Key}";

    /// <summary>The level, from 1.</summary>
    public int Level => (int)Data.Level;

    public int LevelForUI => Level;
    public int MaxLevel => Account.Config.ItemConfig.MaxLevel;
    public bool ReachedMaxLevel => Level >= MaxLevel;
    public int CurrentAmountOfTokens => (int)Data.Amount;

    /// <summary>The tokens that the next level requires; 0 at the highest level.</summary>
    public int AmountOfTokensToUpgrade => Account.Config.ItemConfig.GetUpgradeAmount(Rarity, Level) ?? 0;

    /// <summary>The tokens from the first level to the highest.</summary>
    public int MaxAmount => Account.Config.ItemConfig.GetMaxAmount(Key);

    public MetagameRarityType Rarity => Account.Config.ItemConfig.GetRarity(Key);

    /// <summary>True until the player has looked at the new item.</summary>
    public bool IsNew => Data.IsNew;

    private DataItem Data => ItemRules.Find(Account, Key, CharKey) ?? Unknown;

    public static string LocKeyName(string itemKey) => $"item_{itemKey}";
    public static string LocKeyDesc(string itemKey) => $"item_{itemKey}_desc";
    public static string LocKeyAttributeName(string attributeKey) => $"attrib_name_{attributeKey}";

    public override string ToString() => KeyWithCharPrefix;
}
