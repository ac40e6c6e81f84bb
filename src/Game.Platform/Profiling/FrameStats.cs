using System.Collections;

namespace Game.Platform.Profiling;

/// <summary>
/// Statistics of a value per frame: its distance from a target, and its stability. Values better than the target count as the target.
/// </summary>
/// <param name="largest">The upper limit of the histogram. Higher values are not distinguished.</param>
/// <param name="precision">The number of histogram steps per unit.</param>
/// <param name="higherIsBetter">Whether values above the target count as the target.</param>
internal abstract partial class FrameStats(int largest, int precision, bool higherIsBetter) : IMerrowStats
{
    private const float AcceptedDifference = 0.1f;

    private readonly Histogram _histogram = new(largest, largest * precision);
    private float _min = float.MaxValue;
    private float _max = float.MinValue;
    private double _vrb;
    private double _mae;
    private float _last;

    [Dependency] protected static partial Merrow Merrow { get; }

    protected abstract float Target { get; }

    protected MerrowStat Min => new("Min", _min);
    protected MerrowStat Max => new("Max", _max);

    /// <summary>Median.</summary>
    protected MerrowStat Med => new("Med", _histogram.CalculateMedian());

    /// <summary>Stability: the share of values near the median.</summary>
    protected MerrowStat Stb => new("Stb", _histogram.CalculateStability(Med.Value, AcceptedDifference));

    /// <summary>Mean absolute error: the mean distance from the target.</summary>
    protected MerrowStat Mae => new("Mae", (float)_mae);

    /// <summary>Variability: the mean difference between consecutive values.</summary>
    protected MerrowStat Vrb => new("Vrb", (float)_vrb);

    public void AddMeasurement(float measurement)
    {
        _histogram.AddValue(measurement);
        _min = Math.Min(_min, measurement);
        _max = Math.Max(_max, measurement);
        var (count, target) = (_histogram.SampleCount, Target);
        var counted = higherIsBetter ? Math.Min(target, measurement) : Math.Max(target, measurement);
        _vrb = count < 2 ? 0 : ((count - 2) * _vrb + Math.Abs(counted - _last)) / (count - 1);
        _mae = ((count - 1) * _mae + Math.Abs(target - counted)) / count;
        _last = counted;
    }

    public int GetSampleAmount() => _histogram.SampleCount;

    public void ClearData()
    {
        _histogram.ClearData();
        (_min, _max, _vrb, _mae) = (float.MaxValue, float.MinValue, 0, 0);
    }

    public abstract IEnumerator<MerrowStat> GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Frames per second, compared with the desired frame rate.</summary>
internal sealed class FrameRateStats(int precision) : FrameStats(largest: 120, precision, higherIsBetter: true)
{
    protected override float Target => Merrow.CachedTargetFramerate;

    public override IEnumerator<MerrowStat> GetEnumerator() => ((IEnumerable<MerrowStat>)[Min, Max, Med, Stb, Mae, Vrb]).GetEnumerator();
}

/// <summary>The duration of a frame or of a part of it, in milliseconds.</summary>
/// <param name="precision"><inheritdoc cref="FrameStats"/></param>
/// <param name="share">The share of a frame that the part should take.</param>
/// <param name="higherIsBetter">True for the idle part of a frame.</param>
internal sealed class FrameTimeStats(int precision, float share, bool higherIsBetter) : FrameStats(largest: 67, precision, higherIsBetter)
{
    protected override float Target => share / Merrow.CachedTargetFramerate * 1000;

    public override IEnumerator<MerrowStat> GetEnumerator() => ((IEnumerable<MerrowStat>)[Min, Max, Med, Mae, Vrb, Stb]).GetEnumerator();
}
