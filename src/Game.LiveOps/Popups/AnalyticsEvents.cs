using Game.Platform.Reporting;
using Game.Platform.Threads;

namespace Game.LiveOps.Popups;

/// <summary>Reports events of popups to analytics.</summary>
public sealed partial class AnalyticsEvents
{
    private const string Version = "1.6.3";

    [Dependency] private partial GameAnalytics Analytics { get; }

    public string CurrentLanguage { get; set; } = "en";

    /// <summary>The name of the class that renders the pages.</summary>
    public string CurrentChosenRenderer { get; set; } = "";

    /// <summary>Sends an event. Thread-safe. Empty values are replaced by "null-" and the parameter's name.</summary>
    public void SendEvent(string eventName, params ReadOnlySpan<(string Key, string? Value)> parameters)
    {
        var texts = new OrderedDictionary<string, string>(parameters.Length + 3);
        foreach (var (key, value) in parameters)
            Add(key, value);

        Add("language", CurrentLanguage);
        Add("sdk_version", Version);
        Add("renderer", CurrentChosenRenderer);
        MainThreadDispatcher.Dispatch(() => Analytics.SendEvent(eventName, texts));

        void Add(string key, string? value) => texts.Add(key, string.IsNullOrWhiteSpace(value) ? $"null-{key}" : value);
    }
}
