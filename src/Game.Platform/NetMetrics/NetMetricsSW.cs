using Game.Platform.Modules;

namespace Game.Platform.NetMetrics;

/// <summary>Measures the quality of connections, and reports it when they are closed.</summary>
public sealed partial class NetMetricsSW : IDisposable
{
    private readonly Dictionary<NetMetricsGameRoom, NetMetricsRun> _runs = [];
    private readonly NetMetricsPost _post = new();

    private static NetMetricsSWData Settings => ModuleData.Load<NetMetricsSWData>() is var known && known.Exists() ? known : new NetMetricsSWData();

    /// <summary>Starts to measure. For the same match, it continues with a new client and without the previous listeners.</summary>
    public void Initialize(NetMetricsClient client, NetMetricsGameRoom room, string serverRegion = "default", string matchId = "")
    {
        var settings = Settings;
        if (!settings.Enable)
        {
            Log.Warning("NetMetricsSW is disabled");
            return;
        }

        if (_runs.TryGetValue(room, out var running) && running.MatchId == matchId)
        {
            running.Resume(client);
            return;
        }

        Stop(room);
        var run = _runs[room] = new NetMetricsRun(client, room, serverRegion, matchId, _post);
        run.Measure(settings).Forget();
        _post.Send();
    }

    /// <summary>Takes a last sample, and sends the report.</summary>
    public void Stop(NetMetricsGameRoom room)
    {
        if (_runs.Remove(room, out var run))
            run.Finish();
    }

    public void AddListener(NetMetricsGameRoom room, NetMetricsListener listener) => _runs.GetValueOrDefault(room)?.Listeners.Add(listener);

    public void RemoveListener(NetMetricsGameRoom room, NetMetricsListener listener) => _runs.GetValueOrDefault(room)?.Listeners.Remove(listener);

    public void ConnectionStateChanged(NetMetricsGameRoom room, bool isConnected) => _runs.GetValueOrDefault(room)?.Note(isConnected);

    /// <summary>Also reports connections of a match during which the program ends.</summary>
    public void Dispose()
    {
        foreach (var room in _runs.Keys.ToArray())
            Stop(room);
    }
}
