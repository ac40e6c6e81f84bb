/*
 * Samples one connection at intervals and turns the samples into reports. Measure calls TakeSample
 * until Finish takes a last sample and sets _isOver; Resume and Note may change the client and the
 * connection state in between. TakeSample smooths round trips over a short window and fills three
 * series. Report sends their statistics through the post, empties them and then calls the
 * listeners. The windows, the last mean and the rollback count outlive a report, so a long match
 * is measured without a break.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Game.Platform.Device;

namespace Game.Platform.NetMetrics;

/// <summary>The measurement of one connection, from the beginning of a match to its end.</summary>
internal sealed class NetMetricsRun(NetMetricsClient client, NetMetricsGameRoom room, string serverRegion, string matchId, NetMetricsPost post)
{
    private const string EventId = "NetMetrics";
    private const string TimeFormat = "yyyy-MM-ddTHH:mm:ssZ";
    private const int SamplesPerWindow = 10;

    /// <summary>The most samples, enough for three days with a sample every thirty seconds.</summary>
    private const int MostSamples = 8640;

    private readonly Queue<int> _pings = [];
    private readonly Queue<int> _jitters = [];
    private readonly NetMetricsSeries _allPings = new();
    private readonly NetMetricsSeries _allJitters = new();
    private readonly NetMetricsSeries _allLosses = new();
    private NetMetricsClient _client = client;
    private int? _lastMean;
    private int _disconnections;
    private int _rollbacks = -1;
    private bool _isConnected = true;
    private bool _isOver;

    public string MatchId => matchId;

    public List<NetMetricsListener> Listeners { get; } = [];

    private static string Now => Runtime.Current.Time.UtcNow.ToString(TimeFormat, CultureInfo.InvariantCulture);

    public async Task Measure(NetMetricsSWData settings)
    {
        while (true)
        {
            // The wait comes first, so sampling begins one interval after the start; 30000 ms
            // become 30 s. _isOver is checked after it, because Finish may have run meanwhile.
            await GameTask.Delay(settings.RequestIntervalms / 1000.0, Engine.Clock.Unscaled);
            if (_isOver)
                return;

            for (var i = 0; i < settings.RequestBatchSize; i++)
                TakeSample();
        }
    }

    /// <summary>
    /// Keeps the series, the windows and the disconnections, so that the match remains one
    /// measurement. The new client counts as connected, so that Note can count its first
    /// interruption.
    /// </summary>
    public void Resume(NetMetricsClient successor)
    {
        (_client, _isConnected) = (successor, true);
        Listeners.Clear();
    }

    public void Note(bool isConnected)
    {
        // Only a change from open to closed counts: the states true, false, false add one.
        _disconnections += _isConnected && !isConnected ? 1 : 0;
        _isConnected = isConnected;
    }

    public void Finish()
    {
        TakeSample();
        _isOver = true;
        Report();
    }

    private static void Push(Queue<int> window, int value)
    {
        if (window.Count == SamplesPerWindow)
            window.Dequeue();

        window.Enqueue(value);
    }

    private void TakeSample()
    {
        // A closed connection, or a round trip of 0 or -1, yields no sample at all, so jitter,
        // loss and rollbacks are skipped too.
        if (!_client.IsConnected || _client.GetRTT is not (> 0 and var roundTrip))
            return;

        Push(_pings, roundTrip);
        // Jitter is the change of the window's mean: round trips of 40 and then 60 give means of
        // 40 and 50, hence a jitter of 10. The first sample has no earlier mean, and so no jitter.
        var mean = (int)_pings.Average();
        if (_lastMean is { } last)
            Push(_jitters, Math.Abs(mean - last));

        _lastMean = mean;
        // An unknown count of -1 leaves the last known one in place.
        if (_client.RollBackCount is not -1 and var rollbacks)
            _rollbacks = rollbacks;

        // The ping and jitter series receive window averages, not single values.
        // NetMetricsSeries.Add drops the -1 of an unknown jitter or loss.
        _allPings.Add(_pings.Average());
        _allJitters.Add(_jitters.Count > 0 ? _jitters.Average() : -1);
        _allLosses.Add(_client.GetLoss);
        if (_allPings.Count > MostSamples)
            Report();
    }

    private void Report()
    {
        // Must come before the loop that empties the series and before the disconnections are
        // reset, because Describe reads both.
        post.Add(Describe());
        post.Send();
        var facts = new Dictionary<string, string> { ["time"] = Now, ["game_id"] = post.GameId };
        foreach (var (name, series) in new[] { ("ping", _allPings), ("jitter", _allJitters), ("packet_loss", _allLosses) })
        {
            facts[$"{name}_mean"] = Write(series.Mean);
            facts[$"{name}_median"] = Write(series.Median);
            facts[$"{name}_max"] = Write(series.Max);
            facts[$"{name}_min"] = Write(series.Min);
            series.Clear();
        }

        facts["disconnection_rate"] = Write(_disconnections);
        facts["rollbacks"] = Write(_rollbacks);
        facts["version"] = BuildInfo.AppVersion;
        facts["country"] = Region.Id;
        facts["server_region"] = serverRegion;
        facts["room"] = $"{room}";
        _disconnections = 0;
        // The copy lets a listener add or remove listeners while the loop runs.
        foreach (var listener in Listeners.ToArray())
            listener(EventId, facts, oneTime: false);

        static string Write(double number) => number.ToString(CultureInfo.InvariantCulture);
    }

    private JsonObject Describe()
    {
        var report = new JsonObject
        {
            ["Time"] = Now,
            ["Language"] = Region.Locale,
            ["Country"] = Region.Id,
            ["CountryCode"] = Region.Id,
            ["DeviceModel"] = DeviceInfo.Model,
            ["Version"] = BuildInfo.AppVersion,
            ["ServerRegion"] = serverRegion,
            ["ActivationDate"] = Now,
            ["Fiu"] = "",
            ["GameID"] = post.GameId,
            ["SessionID"] = post.SessionId,
            ["Room"] = $"{room}".ToLowerInvariant(),
        };
        // Min and Max lose their fraction here, while the listeners' facts keep it: 42.7 becomes
        // 42.
        foreach (var (name, series) in new[] { ("Ping", _allPings), ("Jitter", _allJitters), ("PacketLoss", _allLosses) })
        {
            (report[$"{name}Mean"], report[$"{name}Median"]) = (series.Mean, series.Median);
            (report[$"{name}Min"], report[$"{name}Max"]) = ((int)series.Min, (int)series.Max);
        }

        (report["DisconnectionTime"], report["RollBacks"]) = (_disconnections, _rollbacks);
        return report;
    }
}
