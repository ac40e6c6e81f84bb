using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Server reconciliation: compares where the owner's client has moved its character with where the server had it after the same input.</summary>
/// <remarks>Only a difference that lasts is an error: then the character has to start again from the server's position.</remarks>
[Reusable]
internal sealed partial class PredictionCheck
{
    /// <summary>The square of the distance up to which two positions are the same.</summary>
    private const float ToleratedDistance = 0.001f;

    /// <summary>The square of the distance from which on an error is reported.</summary>
    private const double ReportedDistance = 0.04;

    private const short TicksBetweenReports = 60;

    private int _wrongInARow;
    private bool _isWrong;
    private short _ticksToNextReport;

    /// <summary>How often the prediction was wrong.</summary>
    public int ErrorCount { get; private set; }

    public void BeginTick()
    {
        if (_ticksToNextReport >= 0)
            _ticksToNextReport--;
    }

    /// <summary>True when the distance is an error that is worth a report.</summary>
    public bool Compare(in PlayerState server, in PlayerState predicted, out float distance)
    {
        var square = Vector2.DistanceSquared(predicted.Ground, server.Ground);
        distance = 0;
        if (square <= ToleratedDistance)
        {
            _wrongInARow = 0;
            return false;
        }

        if (++_wrongInARow <= 2 * GameCore.LatencyTicks)
            return false;

        ErrorCount++;
        _isWrong = true;
        _wrongInARow = 0;
        if (square <= ReportedDistance || _ticksToNextReport >= 0)
            return false;

        _ticksToNextReport = TicksBetweenReports;
        distance = MathF.Sqrt(square);
        return true;
    }

    /// <summary>Whether the character has to be corrected now, which each error asks for once.</summary>
    public bool TakeError()
    {
        var isWrong = _isWrong;
        _isWrong = false;
        return isWrong;
    }
}
