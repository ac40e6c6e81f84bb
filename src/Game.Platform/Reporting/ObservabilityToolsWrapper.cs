using Game.Account;

namespace Game.Platform.Reporting;

/// <summary>The one place through which the game talks to the crash monitoring service, and which decides what is sent.</summary>
/// <remarks>Nothing goes out before the publisher's client is ready; breadcrumbs and handled exceptions also have remote switches.</remarks>
public static partial class ObservabilityToolsWrapper
{
    [Dependency] private static partial State Shared { get; }
    [Dependency] private static partial ICrashMonitor CrashMonitor { get; }

    private const string BreadcrumbsSwitch = "crash_breadcrumbs_enabled";
    private const string HandledExceptionsSwitch = "handled_exceptions_logging";
    private const int IdLength = 40;
    private const int MessageLength = 200;

    /// <summary>The service, once the publisher's client lets anything out.</summary>
    private static ICrashMonitor? OpenMonitor =>
        Runtime.Ambient is { } runtime && runtime.Find<IPublisherClient>() is { Initialized: true } ? runtime.Find<ICrashMonitor>() : null;

    // An unhandled exception is reported from whichever thread failed.
    private static State? Current => Runtime.Ambient?.Find<State>();

    public static void SetMetagameRemoteAbTestCache(ICrashReportSwitches abTestCache) => Shared.Switches = abTestCache;

    /// <summary>Starts the service and then calls back; only the first call counts.</summary>
    public static void Initialize(Action? callback)
    {
        if (Shared.Initialized)
            return;

        Shared.Initialized = true;
        CrashMonitor.Initialize(callback);
    }

    public static void FinishInitialization() => OpenMonitor?.FinishInitialization();

    /// <summary>Leaves a breadcrumb.</summary>
    public static void Log(string message)
    {
        if (Current is { Initialized: true, Switches: { } switches } && OpenMonitor is { } monitor && switches.IsAbTestFeatureOn(BreadcrumbsSwitch))
            monitor.Log(message);
    }

    public static void LogMessageInfo(
        string message, bool screenshot, IReadOnlyDictionary<string, string>? properties, CrashReportSeverity severity)
    {
        if (Current is not { Initialized: true } || OpenMonitor is not { } monitor)
            return;

        try
        {
            monitor.LogMessage(message, screenshot, properties, severity);
        }
        catch (Exception)
        {
            SendFallback(monitor, "Log info crashed");
        }
    }

    /// <summary>Reports an exception that the game handled.</summary>
    public static void RecordException(Exception exception)
    {
        if (Current is not { Switches: { } switches } || OpenMonitor is not { } monitor || !switches.IsAbTestFeatureOn(HandledExceptionsSwitch))
            return;

        try
        {
            var text = exception.ToString();
            var id = text.Shorten(IdLength);
            var properties = new Dictionary<string, string>
            {
                ["Source"] = exception.Source ?? "",
                ["TargetSite"] = exception.TargetSite?.ToString() ?? "",
                ["ExceptionId"] = id,
            };
            var screenshot = switches.IsHandledExceptionsScreenshotEnabled(id);
            monitor.LogMessage(text.Shorten(MessageLength), screenshot, properties, CrashReportSeverity.Error);
        }
        catch (Exception)
        {
            SendFallback(monitor, "Exception crashed");
        }
    }

    /// <summary>Tells the service whose program it is.</summary>
    public static void SetPlayer(string publicId, string firstInstallId, bool recoveredBackup) =>
        OpenMonitor?.SetPlayer(publicId, new Dictionary<string, string>
        {
            ["fiu"] = firstInstallId,
            ["recovered_backup"] = recoveredBackup ? "true" : "false",
        });

    public static void Quit() => OpenMonitor?.Quit();

    private static void SendFallback(ICrashMonitor monitor, string message)
    {
        try
        {
            monitor.LogMessage(message, screenshot: false, properties: null, CrashReportSeverity.Error);
        }
        catch (Exception)
        {
            // The log would come back here as a breadcrumb; a broken monitor must not break the game.
        }
    }

    private sealed class State
    {
        public ICrashReportSwitches? Switches { get; set; }
        public bool Initialized { get; set; }
    }
}
