using Game.Account.AbTests;
using Protos;

namespace Game.Account.Chests;

/// <summary>The contents, unlock times and prices of chests.</summary>
public sealed class MetagameChestConfig
{
    private const string Default = "default";

    private static readonly ConfigChestType Unknown = new();

    private ConfigChest _config = new();

    /// <summary>The units that players must collect in matches for a chest.</summary>
    public int UnitsToGainMatchChest => (int)(_config.ConfigMatchChests?.UnitsToGain ?? 0);

    public void UpdateConfig(ConfigChest? config) => _config = config ?? new ConfigChest();

    /// <summary>True if the chest holds one reward out of a pool.</summary>
    public bool IsGambleChest(string type) => _config.ConfigGambleChests.Any(league => league.GambleChests.ContainsKey(type));

    /// <summary>The reward pool of a gamble chest; null for other chests.</summary>
    public GambleChest? GetGambleChestSpec(string type, int league) =>
        OfLeague(_config.ConfigGambleChests, league)?.GambleChests.TryGetValue(type, out var chest) == true ? chest : null;

    /// <summary>The configuration of a chest type. An unknown type opens at once and is empty.</summary>
    public ConfigChestType GetConfigForType(IAbTestGroups tests, string type) => Find(GetGroup(tests), type) ?? Find(Default, type) ?? Unknown;

    /// <summary>The price in gems for skipping the remaining time.</summary>
    public int GetGemsForTime(long seconds, bool isEconomyGroupOne, int chestLeague)
    {
        var secondsPerGem = isEconomyGroupOne && _config.SecondsPerHardByLeague.Count > 0 ? OfLeague(_config.SecondsPerHardByLeague, chestLeague) : _config.SecondsPerHard;
        return secondsPerGem == 0 || seconds <= 0 ? 0 : (int)Math.Min(int.MaxValue, (seconds + secondsPerGem - 1) / secondsPerGem);
    }

    /// <summary>The possible contents of a chest for a player. The server draws from the same numbers that the player sees.</summary>
    /// <param name="origin">Promotions can add more gold to chests of one origin than to others.</param>
    public ChestPopupInfo GetChestPopupInfo(PlayerAccount account, string type, int league, long now, ChestType origin = ChestType.ShopChest) =>
        new(account, type, GetConfigForType(account, type), league, account.IsEconomyGroupOne && GetGroup(account) == Default, now, origin);

    internal static T? OfLeague<T>(IReadOnlyList<T> byLeague, int league) => byLeague.Count == 0 ? default : byLeague[Math.Clamp(league - 1, 0, byLeague.Count - 1)];

    private static string GetGroup(IAbTestGroups tests) => tests.GetAbTestGroupByKey("crate_content_revamp") is { Length: > 0 } group ? group : Default;

    private ConfigChestType? Find(string group, string type) =>
        _config.Groups.TryGetValue(group, out var types) && types.Types_.TryGetValue(type, out var found) ? found : null;
}
