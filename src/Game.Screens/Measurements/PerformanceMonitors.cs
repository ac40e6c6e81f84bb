/*
 * Times how long a screen takes to open and samples its frame rate, as the screen's
 * MeasuredAttribute asks. Begin must run first, since it creates the frame watch without which no
 * measurement starts. Follow then opens the profiler segment and starts a measurement, which the
 * watch feeds frame by frame, while disposing the returned object reports the opening time. Leave
 * closes only the segment; the frame measurement runs on.
 */
using Game.Metagame.Players;
using Game.Platform.Profiling;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Startup;

namespace Game.Screens.Measurements;

/// <summary>Measures one screen at a time, until the measurement is complete or the next screen opens.</summary>
/// <remarks>There are no measurements during the tutorial.</remarks>
[Service<IPerformanceMonitors>, Service<IScreenWatch>]
internal sealed partial class PerformanceMonitors : IPerformanceMonitors, IScreenWatch, IDisposable
{
    private FrameWatch? _frames;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Player Player { get; }
    [Dependency] private partial BenchmarkController Benchmark { get; }

    public void Begin()
    {
        if (!Player.HasServerAccount)
            return;

        var host = new SceneObject(nameof(PerformanceMonitors));
        host.KeepAcrossScenes();
        _frames = host.AddComponent<FrameWatch>();
    }

    public IDisposable? Follow(Type screen)
    {
        var measured = MeasuredAttribute.Find(screen);
        if (measured?.Segment is { } segment)
            Benchmark.BeginSegment(segment, includeMainMarker: false);

        // Without a source the result is null, and a measurement already running goes on.
        return measured?.Source is { } source ? Measure(source) : null;
    }

    public void Leave(Type screen)
    {
        if (MeasuredAttribute.Find(screen)?.Segment is { } segment)
            Benchmark.EndSegment(segment, includeMainMarker: false);
    }

    /// <summary>Starts to measure the opening of a screen. Dispose the result when the screen is open.</summary>
    internal IDisposable? Measure(string source)
    {
        // There is no watch if Begin has not run or the player had no server account.
        if (!_frames.Exists())
            return null;

        _frames.Follow(new FrameMeasurement(source));
        return new Appearance(this, source);
    }

    public void Dispose()
    {
        if (_frames.Exists())
            _frames.SceneObject.Destroy();
    }

    private sealed class Appearance(PerformanceMonitors monitors, string source) : IDisposable
    {
        private readonly double _start = Runtime.Current.Time.RealNow;

        /// <summary>
        /// Converts seconds to whole milliseconds and drops the fraction, so 1.2345 s is sent as
        /// 1234.
        /// </summary>
        public void Dispose() => monitors.Analytics.Send(new PresentViewDuration(source, (long)((Runtime.Current.Time.RealNow - _start) * 1000)));
    }

    /// <summary>Adds each frame to the running measurement.</summary>
    private sealed class FrameWatch : Behaviour
    {
        private FrameMeasurement? _measurement;

        public void Follow(FrameMeasurement measurement)
        {
            // Reports what the replaced measurement has gathered so far, which would otherwise be
            // lost.
            _measurement?.Complete();
            _measurement = measurement;
        }

        protected override void Update()
        {
            var time = Runtime.Current.Time;
            // Add returns false after it has reported. Dropping the measurement here keeps the
            // next Follow from completing it again and sending its rates twice.
            if (_measurement?.Add(time.Delta, time.UnscaledDelta) == false)
                _measurement = null;
        }
    }

    [AnalyticsEvent("PresentViewDuration")]
    private sealed record PresentViewDuration(string Source, long Duration);
}
