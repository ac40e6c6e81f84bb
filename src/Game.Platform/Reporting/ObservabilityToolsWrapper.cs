using Game.Account;

namespace Game.Platform.Reporting;

/// <summary>The game's only access to the crash monitoring service. It decides what is sent.</summary>
/// <remarks>Nothing is sent before the publisher's client is ready. Breadcrumbs and handled exceptions also have remote switches.</remarks>
public static partial class ObservabilityToolsWrapper
{
    [Dependency] private static partial State Shared { get; }
    [Dependency] private static partial ICrashMonitor CrashMonitor { get; }

    private const string BreadcrumbsSwitch = "crash_breadcrumbs_enabled";
    private const string HandledExceptionsSwitch = "handled_exceptions_logging";
    private const int IdLength = 40;
    private const int MessageLength = 200;

    /// <summary>The service; none until the publisher's client is ready.</summary>
    private static ICrashMonitor? OpenMonitor =>
        Runtime.Ambient is { } runtime && runtime.Find<IPublisherClient>() is { Initialized: true } ? runtime.Find<ICrashMonitor>() : null;

    // Uses the ambient runtime, because an unhandled exception is reported on the thread on which it occurred.
    private static State? Current => Runtime.Ambient?.Find<State>();

    public static void SetMetagameRemoteAbTestCache(ICrashReportSwitches abTestCache) => Shared.Switches = abTestCache;

    /// <summary>Starts the service, and then calls back. Only the first call has an effect.</summary>
    public static void Initialize(Action? callback)
    {
        if (Shared.Initialized)
            return;

        Shared.Initialized = true;
        CrashMonitor.Initialize(callback);
    }

    public static void FinishInitialization() => OpenMonitor?.FinishInitialization();

    /// <summary>Adds a breadcrumb.</summary>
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

    /// <summary>Reports a handled exception.</summary>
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

    /// <summary>Sets the player and the installation for all reports.</summary>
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
            // Not logged, because the log would call this method again for a breadcrumb. A failing monitor must not stop the game.
        }
    }

    private sealed class State
    {
        public ICrashReportSwitches? Switches { get; set; }
        public bool Initialized { get; set; }
    }
}
