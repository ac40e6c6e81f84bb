using Game.Platform.RemoteSettings;

namespace Game.Platform.Reporting;

/// <summary>The remote switches that decide what the crash reports may carry.</summary>
public interface ICrashReportSwitches : IAbTestFeatures
{
    /// <summary>True when an exception of this id is to be sent with a picture of the screen.</summary>
    bool IsHandledExceptionsScreenshotEnabled(string exceptionId);
}
