using System.Collections;

namespace Game.Platform.Profiling;

/// <summary>How near values of each frame come to a target, and how steady they are. What is better than the target counts as the target.</summary>
/// <param name="largest">From there on, values are not told apart.</param>
/// <param name="precision">Steps for one of their unit.</param>
/// <param name="higherIsBetter">Whether values above the target are as good as the target.</param>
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

    /// <summary>Mean absolute error: how far off the target values are.</summary>
    protected MerrowStat Mae => new("Mae", (float)_mae);

    /// <summary>Variability: how much a value differs from the one before.</summary>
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

/// <summary>Frames a second, which should be those that are wanted.</summary>
internal sealed class FrameRateStats(int precision) : FrameStats(largest: 120, precision, higherIsBetter: true)
{
    protected override float Target => Merrow.CachedTargetFramerate;

    public override IEnumerator<MerrowStat> GetEnumerator() => ((IEnumerable<MerrowStat>)[Min, Max, Med, Stb, Mae, Vrb]).GetEnumerator();
}

/// <summary>Milliseconds of a frame or a part of it.</summary>
/// <param name="precision"><inheritdoc cref="FrameStats"/></param>
/// <param name="share">The part of a frame that it should take.</param>
/// <param name="higherIsBetter">True for the part in which nothing is done.</param>
internal sealed class FrameTimeStats(int precision, float share, bool higherIsBetter) : FrameStats(largest: 67, precision, higherIsBetter)
{
    protected override float Target => share / Merrow.CachedTargetFramerate * 1000;

    public override IEnumerator<MerrowStat> GetEnumerator() => ((IEnumerable<MerrowStat>)[Min, Max, Med, Mae, Vrb, Stb]).GetEnumerator();
}
