using Protos;

namespace Game.Account.AbTests;

/// <summary>The A/B tests that the game knows, and their groups.</summary>
public sealed class MetagameAbTestConfig
{
    private ConfigAbTests _config = new();

    public void UpdateConfig(ConfigAbTests? config) => _config = config ?? new ConfigAbTests();
}
