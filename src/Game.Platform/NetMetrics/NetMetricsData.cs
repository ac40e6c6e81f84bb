using Game.Platform.Modules;
using Game.Platform.RemoteSettings;

namespace Game.Platform.NetMetrics;

/// <summary>The service that receives reports about connections.</summary>
public sealed partial class NetMetricsData : ModuleData
{
    [Field] public string GameID { get; set; } = "thicket";
    [Field] public ConfigAccess Access { get; set; } = new();
}

/// <summary>Settings for measuring connections.</summary>
public sealed partial class NetMetricsSWData : ModuleData
{
    [Field] public bool Enable { get; set; } = true;

    /// <summary>The number of samples per measurement.</summary>
    [Field] public int RequestBatchSize { get; set; } = 1;

    [Field] public int RequestIntervalms { get; set; } = 30_000;
}
