namespace Game.Platform.Samples;

/// <summary>Rounded average, variance and extremes of the last samples.</summary>
public sealed class AverageDataPool(int maxSize)
{
    private readonly Queue<int> _dataPool = new(maxSize + 1);
    private long _dataSum;

    public void Add(int num)
    {
        _dataPool.Enqueue(num);
        _dataSum += num;
        if (_dataPool.Count > maxSize)
            _dataSum -= _dataPool.Dequeue();
    }

    /// <summary>The mean, rounded half to even; 0 without samples.</summary>
    public int GetAverage() => _dataPool.Count == 0 ? 0 : (int)MathF.Round((float)_dataSum / _dataPool.Count);

    /// <summary>The sample variance around the rounded average, rounded half to even; 0 below two samples.</summary>
    public long GetVariance()
    {
        if (_dataPool.Count < 2)
            return 0;

        long average = GetAverage();
        var squares = 0L;
        foreach (var sample in _dataPool)
            squares += (average - sample) * (average - sample);

        return (long)MathF.Round((float)squares / (_dataPool.Count - 1));
    }

    public int GetMaxValue()
    {
        var max = int.MinValue;
        foreach (var sample in _dataPool)
            max = Math.Max(max, sample);

        return max;
    }

    public int GetMinValue()
    {
        var min = int.MaxValue;
        foreach (var sample in _dataPool)
            min = Math.Min(min, sample);

        return min;
    }

    public void Clear()
    {
        _dataPool.Clear();
        _dataSum = 0;
    }
}
