using Game.Account.AbTests;
using Protos;

namespace Game.Metagame.AbTests;

/// <summary>The groups in which the player is in A/B tests, and with <see cref="AbTestExtensions"/> what follows from them.</summary>
public sealed class MetagameRemoteAbTestCache(MetagameCacheCollection caches) : MetagameCache<MetagameRemoteAbTestCache, DataAbTests>(caches), IAbTestGroups
{
    public string GetAbTestGroupByKey(string key) => Account.GetAbTestGroupByKey(key);

    /// <summary>The groups of all tests, those that the server has named and the others.</summary>
    public IReadOnlyDictionary<string, string> GetAllAbTests() =>
        Config.AbTestConfig.GetAbTestDefaults().Keys.Union(Data.Groups.Keys).ToDictionary(static key => key, GetAbTestGroupByKey);
}
