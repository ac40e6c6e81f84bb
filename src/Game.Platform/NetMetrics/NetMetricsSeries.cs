/*
 * Keeps its values in ascending order, which Add maintains, so that the minimum, the median and
 * the maximum are read by position.
 */
namespace Game.Platform.NetMetrics;

/// <summary>A series of measured values, and their statistics; -1 without any values.</summary>
internal sealed class NetMetricsSeries
{
    private readonly List<double> _values = [];

    public int Count => _values.Count;
    public double Mean => Count == 0 ? -1 : _values.Average();
    /// <summary>
    /// For an odd count both indexes are the same; 10, 20, 40, 50 give (20 + 40) / 2 = 30.
    /// </summary>
    public double Median => Count == 0 ? -1 : (_values[(Count - 1) / 2] + _values[Count / 2]) / 2;
    public double Min => Count == 0 ? -1 : _values[0];
    public double Max => Count == 0 ? -1 : _values[^1];

    public void Add(double value)
    {
        if (value < 0)
            return;

        // If the value is missing, the result is the complement of its place: 20 in 10, 30 gives
        // ~1, so it is inserted at 1.
        var place = _values.BinarySearch(value);
        _values.Insert(place < 0 ? ~place : place, value);
    }

    public void Clear() => _values.Clear();
}
