/*
 * Declares the contract for identifying the installation, sending events by id or as protocol
 * messages, and registering loggers; NullAnalytics is its inactive implementation.
 */
using Google.Protobuf;

namespace Game.Platform.Reporting;

/// <summary>The analytics service that modules report to.</summary>
public interface IAnalytics
{
    string AdId { get; }
    string ActivationDate { get; }
    bool IsFirstSession { get; }
    int SessionCount { get; }
    string FirstInstallId { get; }

    void Initialize();
    void SendEvent(string eventId, IReadOnlyDictionary<string, string>? parameters, bool oneTime);
    void SendEvent(IMessage message, bool oneTime);
    void AddLogger(IAnalyticsLogger logger);
    void RemoveLogger(IAnalyticsLogger logger);
    /// <summary>
    /// Accepts values of any type, where SendEvent takes finished texts.
    /// </summary>
    void LogEvent(string eventId, IReadOnlyDictionary<string, object>? parameters, bool oneTime);
}
