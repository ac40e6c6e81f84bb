/*
 * Supplies one value per frame from the engine's clock or the segmented timer, and creates the
 * statistics that suit it. The loggers differ in their source, in the share of the frame they aim
 * for and in whether high values are good. Data has to be set before CreateMerrowStatsObject,
 * which passes its values on to the new object.
 */
namespace Game.Platform.Profiling;

[MerrowLogger(nameof(FrameRateLogger))]
internal sealed class FrameRateLogger : IMerrowLogger, IConfiguredLogger
{
    public LoggerData Data { get; set; } = new();

    /// <summary>
    /// 0.02 seconds give 50. A duration of 0 gives infinity, not an exception.
    /// </summary>
    public float LogFrame() => 1 / Runtime.Current.Time.UnscaledDelta;
    public IMerrowStats CreateMerrowStatsObject() => new FrameRateStats(Data.HistogramPrecision);
}

[MerrowLogger(nameof(FrameTimeLogger))]
internal sealed class FrameTimeLogger : IMerrowLogger, IConfiguredLogger
{
    public LoggerData Data { get; set; } = new();

    public float LogFrame() => Runtime.Current.Time.UnscaledDelta * 1000;
    public IMerrowStats CreateMerrowStatsObject() => new FrameTimeStats(Data.HistogramPrecision, share: 1, higherIsBetter: false);
}

/// <summary>The duration of one part of the previous frame, in milliseconds.</summary>
internal abstract class SegmentLogger : IMerrowLogger, IConfiguredLogger
{
    /// <summary>
    /// Creating any segment logger switches on the shared timer that all of them read.
    /// </summary>
    protected SegmentLogger() => Timer.IsRunning = true;

    public LoggerData Data { get; set; } = new();

    protected static SegmentedFrameTimer Timer => Runtime.Current.Loop.Timer;

    protected abstract double Seconds { get; }

    public float LogFrame() => (float)(Seconds * 1000);
    public virtual IMerrowStats CreateMerrowStatsObject() => new FrameTimeStats(Data.HistogramPrecision, Data.FrameTimeTargetPercentage, higherIsBetter: false);
}

[MerrowLogger(nameof(SegmentedUpdateTimeLogger))]
internal sealed class SegmentedUpdateTimeLogger : SegmentLogger
{
    protected override double Seconds => Timer.LastUpdateInterval;
}

[MerrowLogger(nameof(SegmentedRenderTimeLogger))]
internal sealed class SegmentedRenderTimeLogger : SegmentLogger
{
    protected override double Seconds => Timer.LastRenderInterval;
}

[MerrowLogger(nameof(SegmentedOtherTimeLogger))]
internal sealed class SegmentedOtherTimeLogger : SegmentLogger
{
    protected override double Seconds => Timer.LastOtherInterval;
}

[MerrowLogger(nameof(SegmentedIdleTimeLogger))]
internal sealed class SegmentedIdleTimeLogger : SegmentLogger
{
    /// <summary>
    /// What remains of the round trip after the CPU work: 0.016 less 0.010 seconds is logged as 6
    /// ms.
    /// </summary>
    protected override double Seconds => Timer.LastFrameRoundtripInterval - Timer.LastTotalCPUInterval;

    /// <summary>
    /// More idle time is better, so values above the target count as the target here, whereas for
    /// the other segments those below it do.
    /// </summary>
    public override IMerrowStats CreateMerrowStatsObject() => new FrameTimeStats(Data.HistogramPrecision, Data.FrameTimeTargetPercentage, higherIsBetter: true);
}
