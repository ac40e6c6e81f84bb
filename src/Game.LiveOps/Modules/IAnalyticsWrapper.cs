using Game.Platform.Reporting;

namespace Game.LiveOps.Modules;

/// <summary>The way of the modules' events into analytics.</summary>
public interface IAnalyticsWrapper
{
    GameAnalytics GetInstance();

    /// <param name="parameters">Get the version of the modules added.</param>
    void SendEvent(string eventId, Dictionary<string, string>? parameters = null, bool oneTime = false);
}
