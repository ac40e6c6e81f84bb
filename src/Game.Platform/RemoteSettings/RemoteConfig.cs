using System.Collections.Specialized;
using System.Text.Json;
using Game.Platform.Modules;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Platform.Ui;
using Monitor = Game.Platform.Reporting.Monitor;

namespace Game.Platform.RemoteSettings;

/// <summary>The remote settings of the game for this player and device, in sections.</summary>
/// <remarks>The last document is stored, so that settings are available from the first frame, and without a network.</remarks>
public sealed partial class RemoteConfig : AutoCreateManager<RemoteConfig>
{
    [Dependency] private static partial Installation Installation { get; }
    [Dependency] private partial PreferenceStore Preferences { get; }

    public const string ApiVersion = "2.1.0";

    private const string CacheKey = "RemoteConfig.CacheData";
    private const double ExpirySeconds = 660;
    private const double DownloadTimeoutSeconds = 60;

    private readonly Dictionary<string, object> _objectCache = [];
    private readonly Monitor _monitor = new("RemoteConfig");
    private string _dataCached = "";

    public static bool Initialized => Events.Initialized;

    /// <summary>The last received document; empty before the first one.</summary>
    private string Document
    {
        get => _dataCached.Length > 0 ? _dataCached : _dataCached = Preferences.GetString(CacheKey);
        set
        {
            _dataCached = value;
            Preferences.SetString(CacheKey, value);
            Preferences.Save();
        }
    }

    /// <summary>Starts the first download. The parameter can replace the usual request function.</summary>
    public static void Initialize(HTTPClientGet? clientGet = null)
    {
        if (Initialized)
        {
            Log.Info("RemoteConfig lib is already initialized");
            return;
        }

        Events.InitializeStarted?.Invoke();
        var instance = Instance;
        if (!instance.Exists())
            return;

        instance._httpClientGet = clientGet ?? instance._httpClientGet;
        Events.Initialized = true;
        Events.InitializeFinished?.Invoke();
        instance.Download();
    }

    /// <summary>Reads a section into an object; returns the default if it is missing or invalid.</summary>
    public static T Get<T>(string rootElement, T? defaultValue = null) where T : class, new()
    {
        var instance = Instance;
        return instance.Exists() ? instance.Find(rootElement, defaultValue ?? new T()) : defaultValue ?? new T();
    }

    /// <summary>Downloads the document again. The old one stays valid until then, and <see cref="Changed"/> is raised in any case.</summary>
    public static void ForceUpdate()
    {
        var instance = Instance;
        if (instance.Exists())
            instance.DownloadForced();
    }

    /// <summary>Adds parameters to all later requests. The collection can be changed afterwards.</summary>
    public static void AddCustomParameters(NameValueCollection? parameters)
    {
        var instance = Instance;
        if (parameters is { Count: > 0 } && instance.Exists() && !instance._customParametersList.Contains(parameters))
            instance._customParametersList.Add(parameters);
    }

    protected override void OnApplicationPause(bool paused) => DownloadAfterLongPause(isBack: !paused);

    // Desktop systems do not pause programs. There, the player's return to the window counts.
    protected override void OnApplicationFocus(bool focused) => DownloadAfterLongPause(isBack: focused);

    private void DownloadAfterLongPause(bool isBack)
    {
        if (isBack && Initialized && Runtime.Current.Time.RealNow - _downloadTime > ExpirySeconds)
            Download();
    }

    private T Find<T>(string rootElement, T defaultValue) where T : class
    {
        if (_objectCache.GetValueOrDefault(rootElement) is T known)
            return known;

        if (Document.Length == 0)
            return defaultValue;

        var section = Parse<T>(rootElement) ?? defaultValue;
        _objectCache[rootElement] = section;
        return section;
    }

    private T? Parse<T>(string rootElement) where T : class
    {
        try
        {
            using var document = JsonDocument.Parse(Document);
            return document.RootElement.ValueKind == JsonValueKind.Object && document.RootElement.TryGetProperty(rootElement, out var section)
                ? JsonText.Read<T>(section)
                : null;
        }
        catch (JsonException)
        {
            _monitor.LogEvent("failToDeserializeResponse", new Dictionary<string, string> { ["response"] = Document });
            return null;
        }
    }

    private static bool IsDocument(string body)
    {
        try
        {
            using var document = JsonDocument.Parse(body);
            return document.RootElement.ValueKind == JsonValueKind.Object;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    private void UpdateLocalConfig(string body, bool isForced)
    {
        if (body == Document && !isForced)
        {
            Events.ConfigUnchanged?.Invoke();
            return;
        }

        Document = body;
        _objectCache.Clear();
        Events.Changed?.Invoke();
    }
}
