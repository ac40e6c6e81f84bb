using System.Globalization;
using Game.Platform.Reporting;

namespace Game.Screens.Measurements;

/// <summary>Measures the frame rate for half a minute, and in the first part of it the duration of each frame.</summary>
internal sealed partial class FrameMeasurement(string source)
{
    private const float SecondsOfRates = 30;
    private const float SecondsOfTimes = 10;
    private const float SecondsOfSample = 0.2f;

    private readonly List<float> _rates = [];
    private readonly SortedDictionary<int, int> _times = [];
    private float _seconds;
    private float _sampleEnd;
    private float _sum;
    private int _frames;
    private bool _hasTimes;

    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <param name="seconds">Duration of the frame in game time, which may run slower.</param>
    /// <param name="realSeconds">Real duration of the frame.</param>
    /// <returns>False once the measurement is complete.</returns>
    public bool Add(float seconds, float realSeconds)
    {
        if (_seconds >= SecondsOfTimes)
            ReportTimes();

        if (_seconds >= SecondsOfRates)
        {
            Complete();
            return false;
        }

        if (realSeconds <= 0)
            return true;

        _seconds += seconds;
        if (!_hasTimes)
        {
            var milliseconds = (int)MathF.Round(realSeconds * 1000);
            _times[milliseconds] = _times.GetValueOrDefault(milliseconds) + 1;
        }

        (_sum, _frames) = (_sum + 1 / realSeconds, _frames + 1);
        if (_seconds < _sampleEnd)
            return true;

        if (_seconds < SecondsOfRates)
            _rates.Add(_sum / _frames);

        (_sum, _frames, _sampleEnd) = (0, 0, _seconds + SecondsOfSample);
        return true;
    }

    /// <summary>Reports the measurement, if there are enough frames.</summary>
    public void Complete()
    {
        ReportTimes();
        if (_rates.Count > 1)
            Analytics.Send(new FramerateSamples(source, FixedStep, string.Join(';', _rates.Select(static rate => rate.ToString(CultureInfo.InvariantCulture))), _rates.Average()));
    }

    private static string FixedStep => Runtime.Current.Time.FixedStep.ToString("F3", CultureInfo.InvariantCulture);

    private void ReportTimes()
    {
        if (_hasTimes)
            return;

        _hasTimes = true;
        if (_times.Count > 1)
            Analytics.Send(new FramerateHistogram(source, FixedStep, _times.Keys.First(), _times.Keys.Last(), 1, string.Join(';', _times.Select(static time => $"{time.Key}:{time.Value}"))));
    }

    [AnalyticsEvent("FramerateSamples")]
    private sealed record FramerateSamples(string Source, string FixedDeltaTime, string FpsSamples, float FpsAvg);

    /// <param name="Histogram">The number of frames by their duration in milliseconds.</param>
    [AnalyticsEvent("FramerateHistogram")]
    private sealed record FramerateHistogram(string Source, string FixedDeltaTime, float FrameTimeMin, float FrameTimeMax, float BucketSize, string Histogram);
}
