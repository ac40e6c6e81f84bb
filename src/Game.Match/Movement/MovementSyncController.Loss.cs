using Engine.Network;
using Game.Match.Simulation;
using Game.Platform.Reporting;
using Game.Platform.Samples;

namespace Game.Match.Movement;

/// <remarks>An update is due in every tick, so that those which are missing tell how much the network loses.</remarks>
public sealed partial class MovementSyncController
{
    /// <summary>How old a tick is when its update counts as received or lost.</summary>
    private const int TicksToWait = 30;

    private const int TicksMeasured = 40;
    private const int TicksBeforeMeasuring = 100;

    /// <summary>A client that hears nothing for so many ticks beyond its interpolation delay shows the others frozen.</summary>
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

    /// <summary>False for an update that a later one has overtaken.</summary>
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

        // The window grows until it covers all of its ticks since the first measurement.
        var count = Math.Min(TicksMeasured, _ticksSinceStarted - TicksBeforeMeasuring) + 1;
        var received = 0;
        for (var age = 0; age < count; age++)
            received += _packetReceived.Contains(Tick - TicksToWait - age) ? 1 : 0;

        _lossAverage.Add((int)((1 - received / (float)count) * 100));
        Core.NetworkStatusManager.UpdateLoss(_lossAverage.GetAverage());
    }

    private void ReportFreeze()
    {
        if (--_analyticsCounter >= 0 || Tick - _lastTickReceived < Lerp + TicksUntilFrozen)
            return;

        _analyticsCounter = TicksBetweenFreezeReports;
        Analytics.Send(new OthersFrozen(NetworkClient.RoundTripTime));
    }

    [AnalyticsEvent("PlayersFreezingInGameplay")]
    private sealed record OthersFrozen(int Ping);
}
