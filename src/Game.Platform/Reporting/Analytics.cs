using Google.Protobuf;

namespace Game.Platform.Reporting;

/// <summary>The way to the analytics service, whichever is in use.</summary>
public static partial class Analytics
{
    [Dependency] private static partial State Shared { get; }

    /// <summary>The service in use.</summary>
    public static IAnalytics DefaultAnalytics
    {
        get => Shared.Service;
        set => Shared.Service = value;
    }

    public static string AdId => DefaultAnalytics.AdId;
    public static string ActivationDate => DefaultAnalytics.ActivationDate;
    public static bool IsFirstSession => DefaultAnalytics.IsFirstSession;
    public static string FirstInstallId => DefaultAnalytics.FirstInstallId;

    public static void Initialize() => DefaultAnalytics.Initialize();

    public static void SendEvent(string eventId, IReadOnlyDictionary<string, string>? parameters, bool oneTime) =>
        DefaultAnalytics.SendEvent(eventId, parameters, oneTime);

    public static void SendEvent(IMessage message, bool oneTime) => DefaultAnalytics.SendEvent(message, oneTime);

    public static void LogEvent(string eventId, IReadOnlyDictionary<string, object>? parameters, bool oneTime) =>
        DefaultAnalytics.LogEvent(eventId, parameters, oneTime);

    public static void AddLogger(IAnalyticsLogger logger) => DefaultAnalytics.AddLogger(logger);

    private sealed class State
    {
        public IAnalytics Service { get; set; } = new NullAnalytics();
    }
}
