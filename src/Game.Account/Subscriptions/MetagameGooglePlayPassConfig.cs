using Protos;

namespace Game.Account.Subscriptions;

/// <summary>Says whether play passes bring anything.</summary>
public sealed class MetagameGooglePlayPassConfig
{
    private ConfigGooglePlayPass _config = new();

    public bool IsActive => _config.Enabled;

    public void UpdateConfig(ConfigGooglePlayPass? config) => _config = config ?? new ConfigGooglePlayPass();
}
