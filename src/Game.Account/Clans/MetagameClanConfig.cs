using System.Collections.Immutable;
using Protos;

namespace Game.Account.Clans;

/// <summary>What it takes to found and join clans, and what their members may do.</summary>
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

    /// <summary>The feature without which a player has nothing to do with clans; empty when there is none.</summary>
    public string FeatureUnlocked => _config?.FeatureUnlocked ?? "";

    /// <summary>In gold.</summary>
    public int ClanCreationPrice => (int)(_config?.CreateClanPrice?.Price ?? 0);

    /// <summary>The trophies that a clan can ask for.</summary>
    public IReadOnlyList<int> MinimumTrophiesOptions => _config?.MinimumTrophiesToJoin ?? [];

    public void UpdateConfig(ConfigClan? config) => _config = config;

    /// <summary>What members of a rank may do to others.</summary>
    public ConfigClanPermissions GetPermissions(string rank) => _config?.Rank?.Permissions.TryGetValue(rank, out var permissions) == true ? permissions : new ConfigClanPermissions();

    /// <summary>The rank above; the highest one for itself.</summary>
    public static string GetNextRank(string rank) => Ranks[Math.Min(Ranks.IndexOf(rank) + 1, Ranks.Length - 1)];

    /// <summary>The rank below; the lowest one for itself.</summary>
    public static string GetPreviousRank(string rank) => Ranks[Math.Max(Ranks.IndexOf(rank) - 1, 0)];

    /// <summary>How many members can help with one chest of a type.</summary>
    public int GetMaxHelps(string chestType) => FindHelp(chestType)?.HelpSlots ?? 0;

    public int GetTimeReducedPerHelp(string chestType) => FindHelp(chestType)?.SecondsReducedPerHelp ?? 0;

    /// <summary>What a member gets for helping.</summary>
    public IReadOnlyList<Reward> GetRewardsForSpeedUpHelp(string chestType) => FindHelp(chestType)?.Reward ?? [];

    /// <summary>What a product of the store brings the clan of its buyer; none for most.</summary>
    public ConfigClanPurchaseSchema? GetClanPurchaseConfig(string? sku) => sku != null && _config?.Purchase?.Schemas.TryGetValue(sku, out var schema) == true ? schema : null;

    /// <remarks>Chests are listed with and without the word itself.</remarks>
    private ChestTypeSpeedUpConfig? FindHelp(string chestType)
    {
        var chests = _config?.ChestSpeedUp?.ChestConfigs;
        return chests?.TryGetValue(chestType, out var help) == true || chests?.TryGetValue(chestType.Replace(ChestSuffix, ""), out help) == true ? help : null;
    }
}
