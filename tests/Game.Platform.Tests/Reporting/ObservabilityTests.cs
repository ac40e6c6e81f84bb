using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Platform.Ui;
using Game.Testing;

namespace Game.Platform.Tests.Reporting;

public sealed class ObservabilityTests : RuntimeTest, ICrashMonitor, ICrashReportSwitches, IPublisherClient
{
    private readonly List<string> _sent = [];
    private readonly HashSet<string> _switchesOn = ["crash_breadcrumbs_enabled", "handled_exceptions_logging"];
    private string? _screenshotFor;
    private bool _isBroken;

    public ObservabilityTests()
    {
        Runtime.Set<ICrashMonitor>(this);
        Runtime.Set<IPublisherClient>(this);
        Initialized = true;
    }

    public bool Initialized { get; private set; }

    [Fact]
    public void Each_gate_holds_back_what_it_guards()
    {
        Send();
        Assert.Equal(["finish", "player", "quit"], Take());

        ObservabilityToolsWrapper.Initialize(() => _sent.Add("callback"));
        ObservabilityToolsWrapper.Initialize(() => _sent.Add("second callback"));
        Send();
        Assert.Equal(["start", "callback", "message", "finish", "player", "quit"], Take());

        ObservabilityToolsWrapper.SetMetagameRemoteAbTestCache(this);
        Send();
        Assert.Equal(["crumb", "message", "System.Exception: boom", "finish", "player", "quit"], Take());

        _switchesOn.Clear();
        Send();
        Assert.Equal(["message", "finish", "player", "quit"], Take());

        _switchesOn.UnionWith(["crash_breadcrumbs_enabled", "handled_exceptions_logging"]);
        Initialized = false;
        Send();
        Assert.Empty(Take());
    }

    [Fact]
    public void Analytics_events_are_breadcrumbs()
    {
        Open();
        Runtime.Get<GameAnalytics>().SendEvent("Tap", new Dictionary<string, string> { ["a"] = "1" });
        Assert.Equal("Event: Tap\na: 1\n", Assert.Single(Take()));
    }

    [Fact]
    public void An_exception_is_known_by_its_first_40_characters_and_told_in_200()
    {
        Open();
        var exception = new InvalidOperationException(new string('x', 300));
        _screenshotFor = exception.ToString()[..40];
        ObservabilityToolsWrapper.RecordException(exception);
        Assert.Equal(exception.ToString()[..200], Assert.Single(Take()));
        Assert.True(LastScreenshot);
        Assert.Equal(["Source", "TargetSite", "ExceptionId"], LastProperties!.Keys);
        Assert.Equal(_screenshotFor, LastProperties["ExceptionId"]);

        ObservabilityToolsWrapper.RecordException(new Exception("short"));
        Assert.Equal("System.Exception: short", LastProperties["ExceptionId"]);
        Assert.False(LastScreenshot);
    }

    [Fact]
    public void A_failure_while_sending_becomes_a_plain_report()
    {
        Open();
        _isBroken = true;
        ObservabilityToolsWrapper.RecordException(new Exception("boom"));
        ObservabilityToolsWrapper.LogMessageInfo("message", true, null, CrashReportSeverity.Info);
        Assert.Equal(["Exception crashed", "Log info crashed"], Take());
        Assert.Null(LastProperties);
    }

    private bool LastScreenshot { get; set; }
    private IReadOnlyDictionary<string, string>? LastProperties { get; set; }

    void ICrashMonitor.Initialize(Action? callback)
    {
        _sent.Add("start");
        callback?.Invoke();
    }

    void ICrashMonitor.FinishInitialization() => _sent.Add("finish");
    void ICrashMonitor.Log(string message) => _sent.Add(message);
    void ICrashMonitor.SetPlayer(string publicId, IReadOnlyDictionary<string, string> sessionProperties) => _sent.Add(publicId);
    void ICrashMonitor.Quit() => _sent.Add("quit");

    void ICrashMonitor.LogMessage(
        string message, bool screenshot, IReadOnlyDictionary<string, string>? properties, CrashReportSeverity severity)
    {
        if (_isBroken && !message.EndsWith("crashed", StringComparison.Ordinal))
            throw new IOException();

        LastScreenshot = screenshot;
        LastProperties = properties;
        _sent.Add(message);
    }

    bool IAbTestFeatures.IsAbTestFeatureOn(string key) => _switchesOn.Contains(key);
    bool ICrashReportSwitches.IsHandledExceptionsScreenshotEnabled(string exceptionId) => exceptionId == _screenshotFor;

    private void Open()
    {
        ObservabilityToolsWrapper.SetMetagameRemoteAbTestCache(this);
        ObservabilityToolsWrapper.Initialize(null);
        Take();
    }

    private static void Send()
    {
        ObservabilityToolsWrapper.Log("crumb");
        ObservabilityToolsWrapper.LogMessageInfo("message", false, null, CrashReportSeverity.Warning);
        ObservabilityToolsWrapper.RecordException(new Exception("boom"));
        ObservabilityToolsWrapper.FinishInitialization();
        ObservabilityToolsWrapper.SetPlayer("player", "install", recoveredBackup: false);
        ObservabilityToolsWrapper.Quit();
    }

    private string[] Take()
    {
        string[] taken = [.. _sent];
        _sent.Clear();
        return taken;
    }
}
