using Backend.Rooms;
using Game.Account.Matches;
using Game.Match.Hosting;

namespace Thicket.Rooms;

/// <summary>Reports the state of this server's room to the room scheduler, and receives the order to end.</summary>
/// <remarks>The main thread changes the report, another thread sends it.</remarks>
internal sealed class TollanManager : IRoomManager
{
    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(2);

    private readonly Lock _lock = new();
    private readonly SemaphoreSlim _news = new(0);
    private readonly ServerDefines _defines;
    private readonly TollanClient _client;
    private readonly Func<bool> _isAlive;
    private readonly Task _speaking;
    private RoomReport _report;
    private volatile bool _shouldExit;
    private volatile string _reason = "";

    /// <param name="isAlive">Returns false if the server hangs. Then no reports are sent, so that the scheduler replaces the server.</param>
    public TollanManager(ServerDefines defines, Func<bool> isAlive)
    {
        (_defines, _isAlive) = (defines, isAlive);
        _client = new TollanClient(defines.TollanUrl, defines.TollanToken);
        _report = new RoomReport(RoomStatus.Starting, Environment.MachineName, $"{defines.ServerHost}:{defines.ServerPort}", defines.TollanPingInterval, new RoomMetadata(defines.RoomRegion, ""));
        _speaking = Task.Run(Speak);
        LogInfo("Initialize {url}", defines.TollanUrl);
    }

    public bool ShouldExit => _shouldExit;

    public string ShouldExitReason => _reason;

    private string RoomId => _defines.TollanRoomId.Length > 0 ? _defines.TollanRoomId : $"{Environment.MachineName}-{_defines.ServerPort}";

    public void ScheduleTermination(string reason) => (_reason, _shouldExit) = (reason, true);

    public void SetRoomStatus(RoomStatus status)
    {
        Tell(report => report with { Status = status });
        LogInfo("UpdateStatus {status} {metadata}", status, _report.Metadata);

        // The program ends after this call, so it waits until the scheduler has the last report.
        if (status == RoomStatus.Terminated)
            _speaking.Wait(LongestFarewell);
    }

    public void UpdateRoomInfo(string matchId)
    {
        Tell(report => report with { Metadata = report.Metadata with { MatchId = matchId } });
        LogInfo("UpdateRoomInfo {metadata}", _report.Metadata);
    }

    private void Tell(Func<RoomReport, RoomReport> change)
    {
        lock (_lock)
            _report = change(_report);

        _news.Release();
    }

    /// <remarks>Continues during the last match. Otherwise the scheduler would consider the server dead.</remarks>
    private async Task Speak()
    {
        for (var failures = 0; ; await _news.WaitAsync(TimeSpan.FromSeconds(_defines.TollanPingInterval)).ConfigureAwait(false))
        {
            if (!_isAlive())
            {
                ServerLog.LogError("<TollanManager> The main thread hangs");
                continue;
            }

            var report = _report;
            try
            {
                if ((await _client.Tell(RoomId, report).ConfigureAwait(false)).MustEnd && !_shouldExit)
                    Terminate();

                failures = 0;
            }
            catch (HttpRequestException exception)
            {
                // Logs only the first failure, because matches continue and every server on this machine would log the same.
                if (failures == 0)
                    ServerLog.LogError("<TollanManager> Ping Failed. Metadata: {metadata}. Failures: {failures}. {reason}", report.Metadata, failures, exception.Message);

                if (++failures == _defines.TollanPingFailures)
                {
                    ServerLog.LogError("<TollanManager> Terminating after {failures} failed pings", failures);
                    ScheduleTermination("The room scheduler does not answer");
                }
            }

            if (report.Status == RoomStatus.Terminated)
                return;
        }
    }

    private void Terminate()
    {
        LogInfo("OnTerminatingFunction called");
        SetRoomStatus(RoomStatus.Terminating);
        _shouldExit = true;
    }

    private static void LogInfo(string template, params object?[] arguments) => ServerLog.LogInfo($"<TollanManager> {template}", arguments);
}
