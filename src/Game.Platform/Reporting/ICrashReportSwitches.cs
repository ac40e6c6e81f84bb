using Game.Platform.RemoteSettings;

namespace Game.Platform.Reporting;

/// <summary>The remote switches for the content of crash reports.</summary>
public interface ICrashReportSwitches : IAbTestFeatures
{
    /// <summary>Whether exceptions with this id are sent with a screenshot.</summary>
    bool IsHandledExceptionsScreenshotEnabled(string exceptionId);
}
