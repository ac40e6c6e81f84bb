namespace Game.Platform.Profiling;

/// <summary>The measurements during a named period, such as a screen or a match.</summary>
internal sealed class Marker(string name)
{
    private readonly OrderedDictionary<IMerrowLogger, IMerrowStats> _metricsByLogger = [];
    private int _warmUpFrameCounter;

    public string Name => name;

    /// <summary>The statistics of each logger, in the order of their first values.</summary>
    public IEnumerable<KeyValuePair<IMerrowLogger, IMerrowStats>> Metrics => _metricsByLogger;

    public void ProcessValue(IMerrowLogger logger, float value)
    {
        if (!float.IsFinite(value))
            return;

        if (_warmUpFrameCounter > 0)
        {
            _warmUpFrameCounter--;
            return;
        }

        if (!_metricsByLogger.TryGetValue(logger, out var stats))
            _metricsByLogger.Add(logger, stats = logger.CreateMerrowStatsObject());

        stats.AddMeasurement(value);
    }

    /// <summary>Ignores the next values, of whichever logger.</summary>
    public void SetWarmUp(int discardedFrames) => _warmUpFrameCounter = discardedFrames;

    public void ClearData()
    {
        foreach (var stats in _metricsByLogger.Values)
            stats.ClearData();
    }
}
