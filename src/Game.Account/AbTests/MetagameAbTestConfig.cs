using Protos;

namespace Game.Account.AbTests;

/// <summary>The A/B tests that the game knows, and the groups of those whom the server has put into none.</summary>
public sealed class MetagameAbTestConfig
{
    private ConfigAbTests _config = new();

    /// <param name="config">Nothing leaves the groups as they are.</param>
    public void UpdateConfig(ConfigAbTests? config) => _config = config ?? _config;

    public string GetAbTestGroupByKey(string key) => _config.Defaults.TryGetValue(key, out var group) ? group : "";

    public IReadOnlyDictionary<string, string> GetAbTestDefaults() => _config.Defaults.AsReadOnly();
}
