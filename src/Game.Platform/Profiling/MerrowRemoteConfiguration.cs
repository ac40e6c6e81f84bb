namespace Game.Platform.Profiling;

/// <summary>The remote settings of the frame profiler: whether it runs, and the values that it measures.</summary>
public sealed class MerrowRemoteConfiguration
{
    public const string Section = "MerrowRemoteConfiguration";

    public bool Enabled { get; set; }
    public LoggerData[] Loggers { get; set; } = [];

    /// <summary>The number of frames to ignore when a marker starts, because the previous screen still affects them.</summary>
    public int WarmUpFrames { get; set; }

    /// <summary>Results from fewer values are not reported.</summary>
    public int MinimumSamples { get; set; }
}

/// <summary>A value to measure.</summary>
public sealed class LoggerData
{
    /// <summary>The name of the class that measures it.</summary>
    public string Logger { get; set; } = "";

    /// <summary>The number of histogram steps per unit: a frame per second, or a millisecond.</summary>
    public int HistogramPrecision { get; set; } = 1;

    /// <summary>The share of a frame that the measured part should take.</summary>
    public float FrameTimeTargetPercentage { get; set; }
}
