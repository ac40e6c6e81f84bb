using Game.Account.Characters;
using Protos;

namespace Game.Account.Items;

/// <summary>An item of a character, as its account has it at any moment.</summary>
public sealed record MetagameItem(PlayerAccount Account, string Key, string CharKey) : IUpgradable
{
    private static readonly DataItem Unknown = new();

    public string KeyWithCharPrefix => $"{CharKey}_{Key}";

    /// <summary>Counted from 1.</summary>
    public int Level => (int)Data.Level;

    public int LevelForUI => Level;
    public int MaxLevel => Account.Config.ItemConfig.MaxLevel;
    public bool ReachedMaxLevel => Level >= MaxLevel;
    public int CurrentAmountOfTokens => (int)Data.Amount;

    /// <summary>The tokens that the next level takes; 0 at the highest.</summary>
    public int AmountOfTokensToUpgrade => Account.Config.ItemConfig.GetUpgradeAmount(Rarity, Level) ?? 0;

    /// <summary>The tokens that take the item from the first level to the highest.</summary>
    public int MaxAmount => Account.Config.ItemConfig.GetMaxAmount(Key);

    public MetagameRarityType Rarity => Account.Config.ItemConfig.GetRarity(Key);

    /// <summary>The player has not looked at the item since he got it.</summary>
    public bool IsNew => Data.IsNew;

    private DataItem Data => ItemRules.Find(Account, Key, CharKey) ?? Unknown;

    public static string LocKeyName(string itemKey) => $"item_{itemKey}";
    public static string LocKeyDesc(string itemKey) => $"item_{itemKey}_desc";
    public static string LocKeyAttributeName(string attributeKey) => $"attrib_name_{attributeKey}";

    public override string ToString() => KeyWithCharPrefix;
}
