using Game.Platform.Reporting;

namespace Game.LiveOps.Modules;

/// <summary>Sends the events of the live-ops modules to analytics.</summary>
public interface IAnalyticsWrapper
{
    GameAnalytics GetInstance();

    /// <param name="parameters">The version of the modules is added to them.</param>
    void SendEvent(string eventId, Dictionary<string, string>? parameters = null, bool oneTime = false);
}
