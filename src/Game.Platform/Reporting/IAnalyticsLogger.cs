/*
 * Declares the callback through which GameAnalytics hands events to its listeners.
 */
namespace Game.Platform.Reporting;

/// <summary>Receives every analytics event.</summary>
public interface IAnalyticsLogger
{
    void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed);
}
