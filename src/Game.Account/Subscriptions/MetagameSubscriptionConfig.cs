using Protos;

namespace Game.Account.Subscriptions;

/// <summary>What subscribers get.</summary>
public sealed class MetagameSubscriptionConfig
{
    private ConfigSubscription _config = new();

    public void UpdateConfig(ConfigSubscription? config) => _config = config ?? new ConfigSubscription();
}
