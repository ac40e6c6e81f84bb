using Game.Platform.Logs;
using Game.Platform.Reporting;

namespace Game.LiveOps.Journeys;

/// <summary>Reports what becomes of the journeys, to the log and to analytics, which get only what somebody wants to know.</summary>
/// <param name="enabled">The names of the events that pass (allow list).</param>
public sealed partial class PlayerJourneyAnalytics(IEnumerable<string> enabled, ILogger log)
{
    /// <summary>What the names of all events of the journeys begin with.</summary>
    public const string Prefix = "player-journey:";

    private readonly HashSet<string> _enabled = [.. enabled];

    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>Reports something whether anybody has asked for it or not.</summary>
    public static void SendAlways(string name, params ReadOnlySpan<(string Key, string? Value)> parameters)
    {
        var texts = new Dictionary<string, string>();
        foreach (var (key, value) in parameters)
        {
            if (value != null)
                texts[key] = value;
        }

        Analytics.SendEvent(Prefix + name, texts);
    }

    /// <param name="name">Without the <see cref="Prefix"/>.</param>
    public void Send(string name, params ReadOnlySpan<(string Key, string? Value)> parameters)
    {
        if (_enabled.Contains(Prefix + name))
            SendAlways(name, parameters);
        else
            log.LogInfo($"event {Prefix}{name} not enabled to be send");
    }
}
