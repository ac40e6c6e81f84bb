using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Server reconciliation: compares the client's predicted position with that of the server after the same input.</summary>
/// <remarks>Only a lasting difference counts as an error. Then the character starts again from the server's position.</remarks>
[Reusable]
internal sealed partial class PredictionCheck
{
    /// <summary>The square of the largest distance at which two positions count as equal.</summary>
    private const float ToleratedDistance = 0.001f;

    /// <summary>The square of the distance above which an error is reported.</summary>
    private const double ReportedDistance = 0.04;

    private const short TicksBetweenReports = 60;

    private int _wrongInARow;
    private bool _isWrong;
    private short _ticksToNextReport;

    /// <summary>The number of wrong predictions.</summary>
    public int ErrorCount { get; private set; }

    public void BeginTick()
    {
        if (_ticksToNextReport >= 0)
            _ticksToNextReport--;
    }

    /// <summary>Compares two positions; true when the distance is an error that should be reported.</summary>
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

    /// <summary>Whether the character has to be corrected. Returns true once for each error.</summary>
    public bool TakeError()
    {
        var isWrong = _isWrong;
        _isWrong = false;
        return isWrong;
    }
}
