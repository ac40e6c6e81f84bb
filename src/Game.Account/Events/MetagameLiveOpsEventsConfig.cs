using Protos;

namespace Game.Account.Events;

/// <summary>Who may take part in live events, and how they are scored.</summary>
public sealed class MetagameLiveOpsEventsConfig
{
    private ConfigEvents _config = new();

    public void UpdateConfig(ConfigEvents? config) => _config = config ?? new ConfigEvents();
}
