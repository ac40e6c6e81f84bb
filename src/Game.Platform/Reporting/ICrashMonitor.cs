namespace Game.Platform.Reporting;

public enum CrashReportSeverity { Info = 0, Warning = 1, Error = 2 }

/// <summary>The crash and performance monitoring service.</summary>
public interface ICrashMonitor
{
    /// <summary>Starts the service and then calls back.</summary>
    void Initialize(Action? callback);

    /// <summary>Ends the measurement of the start-up and opens the program's main view.</summary>
    void FinishInitialization();

    /// <summary>Adds a breadcrumb: a short text about an event that may have led to a later crash.</summary>
    void Log(string message);

    void LogMessage(string message, bool screenshot, IReadOnlyDictionary<string, string>? properties, CrashReportSeverity severity);

    void SetPlayer(string publicId, IReadOnlyDictionary<string, string> sessionProperties);

    /// <summary>Closes the main view.</summary>
    void Quit();
}
