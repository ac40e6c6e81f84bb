namespace Game.Platform.Profiling;

/// <summary>Counts values in buckets of equal width. Values outside of the range belong to the first or the last bucket.</summary>
internal sealed class Histogram(float max, int bucketCount)
{
    private readonly int[] _buckets = new int[bucketCount];
    private readonly float _step = max / bucketCount;

    public int SampleCount { get; private set; }

    public void AddValue(float value)
    {
        _buckets[GetBucketForValue(value)]++;
        SampleCount++;
    }

    public void ClearData()
    {
        Array.Clear(_buckets);
        SampleCount = 0;
    }

    /// <summary>The centre of the bucket that contains the median.</summary>
    public float CalculateMedian()
    {
        var left = SampleCount / 2;
        var bucket = 0;
        while (bucket < _buckets.Length - 1 && (left -= _buckets[bucket]) > 0)
            bucket++;

        return _step * (bucket + 0.5f);
    }

    /// <summary>The share of values whose relative difference from the target is at most the accepted one; NaN without any values.</summary>
    public float CalculateStability(float target, float acceptance)
    {
        var inside = 0;
        for (var bucket = GetBucketForValue((1 - acceptance) * target); bucket <= GetBucketForValue((1 + acceptance) * target); bucket++)
            inside += _buckets[bucket];

        return inside / (float)SampleCount;
    }

    private int GetBucketForValue(float value) => (int)Math.Clamp(value / _step, 0, _buckets.Length - 1);
}
