/*
 * Samples ping, loss, frame rate and memory while a game core exists, and sends a summary every 20
 * seconds. Update adds the frame time to three separate timers through IsDue: one for the
 * connection, one for frames and memory, one for the report. Report reads the pools filled by the
 * other two and then clears ping and loss.
 */
using System.Globalization;
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Samples;

namespace Game.Screens.Hud;

/// <summary>Reports to analytics at intervals how smoothly a match runs on this machine.</summary>
public sealed partial class MatchStatusReports : Behaviour
{
    /// <summary>
    /// At one sample a second, 60 frame counts cover a minute. Ping and loss get about 40 samples
    /// between two reports, which fits as well.
    /// </summary>
    private const int Samples = 60;
    private const float SecondsBetweenPings = 0.5f;
    private const float SecondsBetweenFrames = 1;
    private const float SecondsBetweenReports = 20;
    private const float Megabyte = 1 << 20;

    private readonly AverageDataPool _ping = new(Samples);
    private readonly AverageDataPool _loss = new(Samples);
    private readonly AverageDataPool _fps = new(Samples);
    private float _sincePing;
    private float _sinceFrames;
    private float _sinceReport;
    /// <summary>
    /// The highest managed memory in megabytes since this behaviour began. Reports do not reset it,
    /// so it never falls.
    /// </summary>
    private float _largestHeap;
    private int _frames;

    /// <summary>Frames per second, averaged over the last minute.</summary>
    public int AverageFps => _fps.GetAverage();

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial NetworkClient Connection { get; }

    protected override void Update()
    {
        if (!Core.Exists())
            return;

        // Unscaled time keeps the intervals in real seconds, even when the game's time is slowed
        // or stopped.
        var delta = Runtime.Current.Time.UnscaledDelta;
        _frames++;
        if (IsDue(ref _sincePing, delta, SecondsBetweenPings))
        {
            _ping.Add(Connection.RoundTripTime);
            // Without a status manager, the loss counts as 0 and lowers the average.
            _loss.Add(Core.NetworkStatusManager?.GetCurrentLoss() ?? 0);
        }

        if (IsDue(ref _sinceFrames, delta, SecondsBetweenFrames))
        {
            _fps.Add(_frames);
            _frames = 0;
            // No collection is forced, which could stall the frame, so the number includes garbage
            // not yet collected.
            _largestHeap = Math.Max(_largestHeap, GC.GetTotalMemory(forceFullCollection: false) / Megabyte);
        }

        if (IsDue(ref _sinceReport, delta, SecondsBetweenReports))
            Report();
    }

    private static bool IsDue(ref float since, float delta, float interval)
    {
        since += delta;
        if (since < interval)
            return false;

        // Keeps the excess, so that intervals do not drift: with 0.5, a sum of 0.55 leaves 0.05
        // for the next one. After a frame of 1.7 seconds the step is due once, not three times,
        // and 0.2 remain.
        since %= interval;
        return true;
    }

    private void Report()
    {
        // Incremented before it is read below, so the event's number includes the event itself.
        Analytics.Counters.IncrementCounter("MatchStatusCounter");
        Analytics.Send(new NetworkMatchStatus(
            Analytics.Counters.GetInt("MatchStatusCounter", 0), Analytics.MatchId, (GameCore.Tick / (float)GameConstants.TicksPerSecond).ToString(CultureInfo.InvariantCulture), Analytics.GameMode,
            Runtime.Current.Time.FrameCap, _largestHeap, MainPlayer?.MovementHolder.GetLastDesyncCount() ?? 0, GameCore.MatchReferee.Exists() ? GameCore.MatchReferee.StartTime.RoomRegion : null,
            PlayerPreferences.AutoRegion, PlayerPreferences.Region,
            _ping.GetAverage(), _ping.GetMaxValue(), _ping.GetMinValue(), _ping.GetVariance(),
            _fps.GetAverage(), _fps.GetMaxValue(), _fps.GetMinValue(), _fps.GetVariance(),
            _loss.GetAverage(), _loss.GetMaxValue(), _loss.GetMinValue(), _loss.GetVariance()));
        // Ping and loss start afresh for each report. The frame rates stay, because AverageFps
        // needs its whole minute.
        _ping.Clear();
        _loss.Clear();
    }

    /// <summary>
    /// Filled by position, with average, maximum, minimum and variance in each group. These are all
    /// floats, so swapped arguments would still compile.
    /// </summary>
    [AnalyticsEvent("NetworkMatchStatus")]
    private sealed record NetworkMatchStatus(
        int EventCount, string MatchId, string MatchTime, string GameMode, int FrameRate, float AllocatedMemory, int MovementDesync, string? ServerRegion, string AutoRegion, string ChosenRegion,
        float AveragePing, float MaxPing, float MinPing, float VariancePing,
        [property: AnalyticsKey("averageFPS")] float AverageFps, [property: AnalyticsKey("maxFPS")] float MaxFps, [property: AnalyticsKey("minFPS")] float MinFps, [property: AnalyticsKey("varianceFPS")] float VarianceFps,
        float AverageLoss, float MaxLoss, float MinLoss, float VarianceLoss);
}
