using Game.Platform.Reporting;
using Game.Platform.Threads;

namespace Game.LiveOps.Popups;

/// <summary>Tells analytics what becomes of popups.</summary>
public sealed partial class AnalyticsEvents
{
    private const string Version = "1.6.3";

    [Dependency] private partial GameAnalytics Analytics { get; }

    public string CurrentLanguage { get; set; } = "en";

    /// <summary>The class that draws the pages.</summary>
    public string CurrentChosenRenderer { get; set; } = "";

    /// <summary>Sends an event from any thread. Values that are blank say so.</summary>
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
