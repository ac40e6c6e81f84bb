using Protos;

namespace Game.Account.AbTests;

/// <summary>The configured A/B tests with their default groups, for players whom the server has put into no group.</summary>
public sealed class MetagameAbTestConfig
{
    private ConfigAbTests _config = new();

    /// <param name="config">Null keeps the present configuration.</param>
    public void UpdateConfig(ConfigAbTests? config) => _config = config ?? _config;

    public string GetAbTestGroupByKey(string key) => _config.Defaults.TryGetValue(key, out var group) ? group : "";

    public IReadOnlyDictionary<string, string> GetAbTestDefaults() => _config.Defaults.AsReadOnly();
}
