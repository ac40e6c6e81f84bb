/*
 * Listens to the runtime's log and to unhandled exceptions from construction until Dispose, and
 * forwards them to the observability tools. A logged exception also posts QuitIfWanted to the
 * runtime, which reads the remote setting and may quit.
 */
using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;

namespace Game.Screens.Startup;

/// <summary>Adds logged errors to crash reports, and ends the program after an error if a remote setting says so.</summary>
internal sealed class FaultReports : IDisposable
{
    private readonly Runtime _runtime = Runtime.Current;

    public FaultReports()
    {
        _runtime.Log.Received += OnLogged;
        AppDomain.CurrentDomain.UnhandledException += OnUnhandled;
    }

    public void Dispose()
    {
        _runtime.Log.Received -= OnLogged;
        AppDomain.CurrentDomain.UnhandledException -= OnUnhandled;
    }

    private static void OnUnhandled(object sender, UnhandledExceptionEventArgs fault) => ObservabilityToolsWrapper.Log($"Unhandled exception: {fault.ExceptionObject}");

    /// <remarks>Any thread may call this.</remarks>
    private void OnLogged(LogEntry entry)
    {
        if (entry.Type < LogType.Error)
            return;

        ObservabilityToolsWrapper.Log($"{entry.Type}: {entry.Text}{(entry.Stack.Length > 0 ? "\n" : "")}{entry.Stack}");
        // Only entries of this exact type can end the program. The check is posted instead of run
        // here, since the logging thread may be any.
        if (entry.Type == LogType.Exception)
            _runtime.Post(QuitIfWanted);
    }

    private void QuitIfWanted()
    {
        if (RemoteConfig.Get<ObservabilityConfig>("Observability").ShouldForceQuitOnException)
            _runtime.Quit();
    }
}
