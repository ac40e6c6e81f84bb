namespace Game.Platform.Profiling;

/// <summary>Whether the makers want to know how fluently the game runs, and by which measures.</summary>
public sealed class MerrowRemoteConfiguration
{
    public const string Section = "MerrowRemoteConfiguration";

    public bool Enabled { get; set; }
    public LoggerData[] Loggers { get; set; } = [];

    /// <summary>Readings that are left out at the beginning of a marker, where the frames before are still felt.</summary>
    public int WarmUpFrames { get; set; }

    /// <summary>Fewer tell nothing, and are not reported.</summary>
    public int MinimumSamples { get; set; }
}

/// <summary>One measure of the profiler.</summary>
public sealed class LoggerData
{
    /// <summary>The class that reads it.</summary>
    public string Logger { get; set; } = "";

    /// <summary>How many steps a frame per second, or a millisecond, is divided into.</summary>
    public int HistogramPrecision { get; set; } = 1;

    /// <summary>The share of a frame that its part should take.</summary>
    public float FrameTimeTargetPercentage { get; set; }
}
