using Engine.Network;
using Game.Match.Simulation;
using Game.Platform.Reporting;
using Game.Platform.Samples;

namespace Game.Match.Movement;

/// <remarks>The server sends an update in every tick, so that missing ones show the packet loss.</remarks>
public sealed partial class MovementSyncController
{
    /// <summary>Ticks after which a missing update counts as lost.</summary>
    private const int TicksToWait = 30;

    private const int TicksMeasured = 40;
    private const int TicksBeforeMeasuring = 100;

    /// <summary>Ticks without an update, beyond the interpolation delay, after which the client shows the other players frozen.</summary>
    private const int TicksUntilFrozen = 6;

    private const int TicksBetweenFreezeReports = 40;

    private readonly TickMap<bool> _packetReceived = new();
    private readonly AverageDataPool _lossAverage = new(50);
    private int _ticksSinceStarted;
    private int _lastTickReceived = -1;
    private int _analyticsCounter = 60;

    protected override void OnDestroy()
    {
        _packetReceived.Dispose();
        base.OnDestroy();
    }

    /// <summary>Registers an update; false when a later one has already arrived.</summary>
    private bool NoteUpdate(int tick)
    {
        _packetReceived[tick] = true;
        var isNewest = tick > _lastTickReceived;
        _lastTickReceived = Math.Max(_lastTickReceived, tick);
        return isNewest;
    }

    private void MeasureLoss()
    {
        ReportFreeze();
        if (++_ticksSinceStarted < TicksBeforeMeasuring || Tick <= TicksToWait + TicksMeasured)
            return;

        // The window grows with the measured time up to its full size.
        var count = Math.Min(TicksMeasured, _ticksSinceStarted - TicksBeforeMeasuring) + 1;
        var received = 0;
        for (var age = 0; age < count; age++)
            received += _packetReceived.Contains(Tick - TicksToWait - age) ? 1 : 0;

        _lossAverage.Add((int)((1 - received / (float)count) * 100));
        Core.NetworkStatusManager.UpdateLoss(_lossAverage.GetAverage());
    }

    private void ReportFreeze()
    {
        // A lost connection has its own report.
        if (--_analyticsCounter >= 0 || Tick - _lastTickReceived < Lerp + TicksUntilFrozen || !NetworkClient.IsConnected)
            return;

        _analyticsCounter = TicksBetweenFreezeReports;
        Analytics.Send(new OthersFrozen(NetworkClient.RoundTripTime));
    }

    [AnalyticsEvent("PlayersFreezingInGameplay")]
    private sealed record OthersFrozen(int Ping);
}
