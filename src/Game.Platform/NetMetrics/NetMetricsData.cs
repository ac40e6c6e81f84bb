using Game.Platform.Modules;
using Game.Platform.RemoteSettings;

namespace Game.Platform.NetMetrics;

/// <summary>Where reports on connections go.</summary>
public sealed partial class NetMetricsData : ModuleData
{
    [Field] public string GameID { get; set; } = "thicket";
    [Field] public ConfigAccess Access { get; set; } = new();
}

/// <summary>How often connections are measured.</summary>
public sealed partial class NetMetricsSWData : ModuleData
{
    [Field] public bool Enable { get; set; } = true;

    /// <summary>Samples that are taken at a time.</summary>
    [Field] public int RequestBatchSize { get; set; } = 1;

    [Field] public int RequestIntervalms { get; set; } = 30_000;
}
