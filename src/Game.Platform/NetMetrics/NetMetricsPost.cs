using System.Text;
using System.Text.Json.Nodes;
using Game.Platform.Modules;
using Game.Platform.Web;

namespace Game.Platform.NetMetrics;

/// <summary>Sends reports to their service, with a limited number of retries.</summary>
internal sealed class NetMetricsPost
{
    private const string Path = "/client";
    private const int MostTries = 4;
    private const int MostReports = 10;

    private readonly Queue<(JsonObject Report, int Tries)> _reports = [];
    private readonly NetMetricsData _settings = ModuleData.Load<NetMetricsData>() is var known && known.Exists() ? known : new NetMetricsData();

    public string GameId => _settings.GameID;

    /// <summary>A new id for each run of the program.</summary>
    public string SessionId { get; } = Guid.NewGuid().ToString();

    public void Add(JsonObject report) => Add(report, tries: 0);

    /// <summary>Tries to send each waiting report once. If no service is configured, all reports are dropped.</summary>
    public void Send()
    {
        var access = _settings.Access;
        if (access.ProductionUrl.Length == 0)
            _reports.Clear();

        for (var i = _reports.Count; i > 0; i--)
        {
            var (report, tries) = _reports.Dequeue();
            SecureNetworking.Post(access.ProductionUrl, Path, access.ProductionUserName, access.ProductionPassword, Encoding.UTF8.GetBytes(report.ToJsonString()), response =>
            {
                if (response is { IsSuccess: true })
                    return;

                Log.Warning(response == null ? "NetMetrics: no response" : $"NetMetrics: {response.StatusCode}: {response.DataAsText}");
                Add(report, tries + 1);
            });
        }
    }

    private void Add(JsonObject report, int tries)
    {
        if (tries == MostTries)
            return;

        if (_reports.Count == MostReports)
            _reports.Dequeue();

        _reports.Enqueue((report, tries));
    }
}
