using Protos;

namespace Game.Account.Subscriptions;

/// <summary>What players with a play pass get.</summary>
public sealed class MetagameGooglePlayPassConfig
{
    private ConfigGooglePlayPass _config = new();

    public void UpdateConfig(ConfigGooglePlayPass? config) => _config = config ?? new ConfigGooglePlayPass();
}
