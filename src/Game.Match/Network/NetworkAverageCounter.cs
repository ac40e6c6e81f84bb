/*
 * Keeps the latest values in a queue with their running sum, so the average needs no loop, and
 * counts the updates in a row that leave it above the maximum.
 */
namespace Game.Match.Network;

/// <summary>The running average of a measurement, which reports a problem when it is too high for long.</summary>
public sealed partial class NetworkAverageCounter(int maxValue)
{
    [Dependency] private static partial PreferenceStore Preferences { get; }

    private const int NetworkingAvgProblemThreshold = 30;
    private const int NetworkingAvgInterval = 60;

    private readonly int _networkingAvgProblemThreshold = Preference("problem", NetworkingAvgProblemThreshold);
    private readonly int _networkingAvgInterval = Preference("interval", NetworkingAvgInterval);
    private readonly Queue<int> _values = new(NetworkingAvgInterval);
    private int _valuesSum;
    private int _problemUpdateCount;

    public float Average => _values.Count == 0 ? 0 : (float)_valuesSum / _values.Count;

    /// <summary>
    /// With the default threshold of 30, true from the 31st such update in a row; one average at or
    /// below maxValue resets the count.
    /// </summary>
    public bool HasProblem => _problemUpdateCount > _networkingAvgProblemThreshold;

    public void Update(int newValue)
    {
        // The first check keeps Dequeue off an empty queue if a preference sets the interval to 0
        // or less; the window then holds one value.
        if (_values.Count > 0 && _values.Count >= _networkingAvgInterval)
            _valuesSum -= _values.Dequeue();

        _values.Enqueue(newValue);
        _valuesSum += newValue;
        _problemUpdateCount = Average > maxValue ? _problemUpdateCount + 1 : 0;
    }

    private static int Preference(string name, int fallback)
    {
        var key = $"connectivity_refactor_networking_avg_{name}";
        return Preferences.GetInt($"{key}_enabled") == 1 ? Preferences.GetInt($"{key}_threshold") : fallback;
    }
}
