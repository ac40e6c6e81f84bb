/*
 * Updates the mean, minimum and maximum with each measurement instead of storing the samples, so
 * memory use does not grow with their number.
 */
using System.Collections;

namespace Game.Platform.Profiling;

/// <summary>Mean, smallest and largest value.</summary>
internal sealed class DefaultStats : IMerrowStats
{
    private double _avg;
    private float _min = float.MaxValue;
    private float _max = float.MinValue;
    private int _sampleAmount;

    public void AddMeasurement(float measurement)
    {
        _min = Math.Min(_min, measurement);
        _max = Math.Max(_max, measurement);
        // Uses the count before this sample, so the increment has to follow: a mean of 10 from 2
        // samples and a new 16 give (20 + 16) / 3 = 12.
        _avg = (_avg * _sampleAmount + measurement) / (_sampleAmount + 1);
        _sampleAmount++;
    }

    public int GetSampleAmount() => _sampleAmount;

    public void ClearData() => (_avg, _min, _max, _sampleAmount) = (0, float.MaxValue, float.MinValue, 0);

    public IEnumerator<MerrowStat> GetEnumerator()
    {
        yield return new MerrowStat("Avg", (float)_avg);
        yield return new MerrowStat("Min", _min);
        yield return new MerrowStat("Max", _max);
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
