namespace Game.Platform.Profiling;

/// <summary>Counts values in steps of equal width; what lies outside belongs to the first or the last one.</summary>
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

    /// <summary>The middle of the step in which the middle one of all values lies.</summary>
    public float CalculateMedian()
    {
        var left = SampleCount / 2;
        var bucket = 0;
        while (bucket < _buckets.Length - 1 && (left -= _buckets[bucket]) > 0)
            bucket++;

        return _step * (bucket + 0.5f);
    }

    /// <summary>The share of values that differ from a target by no more than the accepted share of it; NaN without any.</summary>
    public float CalculateStability(float target, float acceptance)
    {
        var inside = 0;
        for (var bucket = GetBucketForValue((1 - acceptance) * target); bucket <= GetBucketForValue((1 + acceptance) * target); bucket++)
            inside += _buckets[bucket];

        return inside / (float)SampleCount;
    }

    private int GetBucketForValue(float value) => (int)Math.Clamp(value / _step, 0, _buckets.Length - 1);
}
