using Protos;

namespace Game.Account.Reports;

/// <summary>For what a player can be reported.</summary>
public sealed class MetagameReportConfig
{
    private ConfigReport _config = new();

    public void UpdateConfig(ConfigReport? config) => _config = config ?? new ConfigReport();
}
