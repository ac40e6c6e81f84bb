/*
 * Implements IAnalytics without state, so callers can report at any time without checking for
 * null; identity values are empty or zero and events vanish.
 */
using Google.Protobuf;

namespace Game.Platform.Reporting;

/// <summary>Stands in for the analytics service until the program has started it, and drops everything.</summary>
public sealed class NullAnalytics : IAnalytics
{
    public string AdId => "";
    public string ActivationDate => "";
    /// <summary>
    /// False although no session is counted, so code for first sessions does not run on this
    /// placeholder.
    /// </summary>
    public bool IsFirstSession => false;
    public int SessionCount => 0;
    public string FirstInstallId => "";

    /// <summary>
    /// Throws rather than ignoring the call, so a premature start does not pass unnoticed.
    /// </summary>
    public void Initialize() =>
        throw new InvalidOperationException("Cannot initialize NullAnalytics. You should wait for scene loading before calling Initialize.");

    public void SendEvent(string eventId, IReadOnlyDictionary<string, string>? parameters, bool oneTime)
    {
    }

    public void SendEvent(IMessage message, bool oneTime)
    {
    }

    public void AddLogger(IAnalyticsLogger logger)
    {
    }

    public void RemoveLogger(IAnalyticsLogger logger)
    {
    }

    public void LogEvent(string eventId, IReadOnlyDictionary<string, object>? parameters, bool oneTime)
    {
    }
}
