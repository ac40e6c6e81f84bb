using Game.Platform.Logs;
using Game.Platform.Reporting;

namespace Game.LiveOps.Journeys;

/// <summary>Reports events of the journeys to analytics if they are enabled, else to the log.</summary>
/// <param name="enabled">The names of the enabled events (allow list).</param>
public sealed partial class PlayerJourneyAnalytics(IEnumerable<string> enabled, ILogger log)
{
    /// <summary>The prefix of all event names of the journeys.</summary>
    public const string Prefix = "player-journey:";

    private readonly HashSet<string> _enabled = [.. enabled];

    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>Sends an event without checking the allow list.</summary>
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

    /// <param name="name">The name without the <see cref="Prefix"/>.</param>
    public void Send(string name, params ReadOnlySpan<(string Key, string? Value)> parameters)
    {
        if (_enabled.Contains(Prefix + name))
            SendAlways(name, parameters);
        else
            log.LogInfo($"event {Prefix}{name} not enabled to be send");
    }
}
