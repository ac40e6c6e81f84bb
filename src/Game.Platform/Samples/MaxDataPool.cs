namespace Game.Platform.Samples;

/// <summary>Percentiles of the last samples.</summary>
public sealed class MaxDataPool(int maxSize)
{
    private readonly Queue<int> _dataPool = new(maxSize + 1);
    private readonly int[] _sortedData = new int[maxSize];

    public void Add(int num)
    {
        _dataPool.Enqueue(num);
        if (_dataPool.Count > maxSize)
            _dataPool.Dequeue();
    }

    /// <summary>The largest sample after a share of the largest ones is ignored: 0 returns the maximum, 1 the minimum.</summary>
    public int GetTop(float ignorePercent)
    {
        if (_dataPool.Count == 0)
            return 0;

        _dataPool.CopyTo(_sortedData, 0);
        Array.Sort(_sortedData, 0, _dataPool.Count);
        return _sortedData[(int)((1 - ignorePercent) * (_dataPool.Count - 1))];
    }
}
