using System.Collections.Immutable;
using Protos;

namespace Game.Account.Clans;

/// <summary>The conditions for founding and joining clans, and the permissions of their members.</summary>
public sealed class MetagameClanConfig
{
    public const string Member = "member";
    public const string Officer = "officer";
    public const string Owner = "owner";

    private const int DefaultCapacity = 50;
    private const string ChestSuffix = "_chest";

    private static readonly ImmutableArray<string> Ranks = [Member, Officer, Owner];

    private ConfigClan? _config;

    public int ClanCapacity => _config?.Capacity ?? DefaultCapacity;
    public int MinLeagueToJoinClan => _config?.MinPlayerLeague ?? 1;
    public int MinLeagueToCreateClan => _config?.MinLeagueToCreate ?? 1;

    /// <summary>The feature that must be unlocked for clans; empty if there is none.</summary>
    public string FeatureUnlocked => _config?.FeatureUnlocked ?? "";

    /// <summary>The price in gold.</summary>
    public int ClanCreationPrice => (int)(_config?.CreateClanPrice?.Price ?? 0);

    /// <summary>The numbers of trophies that a clan can require of new members.</summary>
    public IReadOnlyList<int> MinimumTrophiesOptions => _config?.MinimumTrophiesToJoin ?? [];

    public void UpdateConfig(ConfigClan? config) => _config = config;

    /// <summary>The permissions of a rank.</summary>
    public ConfigClanPermissions GetPermissions(string rank) => _config?.Rank?.Permissions.TryGetValue(rank, out var permissions) == true ? permissions : new ConfigClanPermissions();

    /// <summary>The next higher rank; the highest rank returns itself.</summary>
    public static string GetNextRank(string rank) => Ranks[Math.Min(Ranks.IndexOf(rank) + 1, Ranks.Length - 1)];

    /// <summary>The next lower rank; the lowest rank returns itself.</summary>
    public static string GetPreviousRank(string rank) => Ranks[Math.Max(Ranks.IndexOf(rank) - 1, 0)];

    /// <summary>The number of members who can help with one chest of this type.</summary>
    public int GetMaxHelps(string chestType) => FindHelp(chestType)?.HelpSlots ?? 0;

    public int GetTimeReducedPerHelp(string chestType) => FindHelp(chestType)?.SecondsReducedPerHelp ?? 0;

    /// <summary>The rewards for helping with a chest of this type.</summary>
    public IReadOnlyList<Reward> GetRewardsForSpeedUpHelp(string chestType) => FindHelp(chestType)?.Reward ?? [];

    /// <summary>The package that a store product brings the buyer's clan; null for most products.</summary>
    public ConfigClanPurchaseSchema? GetClanPurchaseConfig(string? sku) => sku != null && _config?.Purchase?.Schemas.TryGetValue(sku, out var schema) == true ? schema : null;

    /// <remarks>The configuration lists some chest types with the word "chest" in the name, and some without.</remarks>
    private ChestTypeSpeedUpConfig? FindHelp(string chestType)
    {
        var chests = _config?.ChestSpeedUp?.ChestConfigs;
        return chests?.TryGetValue(chestType, out var help) == true || chests?.TryGetValue(chestType.Replace(ChestSuffix, ""), out help) == true ? help : null;
    }
}
