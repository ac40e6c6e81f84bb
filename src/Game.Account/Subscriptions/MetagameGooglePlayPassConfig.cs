using Protos;

namespace Game.Account.Subscriptions;

/// <summary>Tells whether play passes give rewards.</summary>
public sealed class MetagameGooglePlayPassConfig
{
    private ConfigGooglePlayPass _config = new();

    public bool IsActive => _config.Enabled;

    public void UpdateConfig(ConfigGooglePlayPass? config) => _config = config ?? new ConfigGooglePlayPass();
}
