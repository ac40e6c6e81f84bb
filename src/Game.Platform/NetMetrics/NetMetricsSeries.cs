namespace Game.Platform.NetMetrics;

/// <summary>Numbers that were measured, and what they say together: -1 without any.</summary>
internal sealed class NetMetricsSeries
{
    private readonly List<double> _values = [];

    public int Count => _values.Count;
    public double Mean => Count == 0 ? -1 : _values.Average();
    public double Median => Count == 0 ? -1 : (_values[(Count - 1) / 2] + _values[Count / 2]) / 2;
    public double Min => Count == 0 ? -1 : _values[0];
    public double Max => Count == 0 ? -1 : _values[^1];

    public void Add(double value)
    {
        if (value < 0)
            return;

        var place = _values.BinarySearch(value);
        _values.Insert(place < 0 ? ~place : place, value);
    }

    public void Clear() => _values.Clear();
}
