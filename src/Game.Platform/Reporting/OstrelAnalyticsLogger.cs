using Game.Platform.Device;
using Game.Platform.Logs;
using Game.Platform.Modules;
using Game.Platform.Web;

namespace Game.Platform.Reporting;

/// <summary>The collector of analytics events. There is none unless the operator of the game configures one.</summary>
public sealed partial class OstrelData : ModuleData
{
    /// <summary>Only an encrypted or local address is accepted.</summary>
    [Field] public string Url { get; set; } = "";

    /// <summary>The number of events in an upload.</summary>
    [Field] public int EventThreshold { get; set; } = 100;

    /// <summary>The time in seconds after which fewer events are uploaded as well.</summary>
    [Field] public double UploadInterval { get; set; } = 60;
}

/// <summary>Uploads events to a collector in batches. They are stored on the disk until the upload has succeeded.</summary>
public sealed partial class OstrelAnalyticsLogger(OstrelData settings) : IAnalyticsLogger, IDisposable
{
    /// <summary>The user's own folder, whose name is often the player's. It occurs in paths of files and in messages of exceptions.</summary>
    private static readonly string Home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    private readonly AnalyticsFile _waiting = new("events.waiting");
    private double _lastUpload = double.NegativeInfinity;
    private int _count;
    private bool _isUploading;

    [Dependency] private static partial Installation Installation { get; }

    private bool IsPackFull => _count >= settings.EventThreshold;

    public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (Home.Length > 1)
            parameters = parameters.ToDictionary(static pair => pair.Key, static pair => pair.Value.Replace(Home, "~", StringComparison.Ordinal));

        _waiting.LogEvent(eventId, parameters, timed);
        _count++;
        if (!_isUploading && (IsPackFull || Runtime.Current.Time.RealNow - _lastUpload >= settings.UploadInterval))
            Upload().Forget();
    }

    public void Dispose() => _waiting.Dispose();

    private async Task Upload()
    {
        (_isUploading, _count, _lastUpload) = (true, 0, Runtime.Current.Time.RealNow);
        try
        {
            await GameTask.NextFrame();
            var lines = _waiting.Read();
            var answer = await new WebRequest(HttpMethod.Post, settings.Url, lines, "application/x-ndjson") { TimeoutSeconds = 30 }
                .WithHeader("VrelPlayerId", PlayerProfile.PlayerId).WithHeader("InstallationId", Installation.FirstInstallId).Send();
            if (answer.Result == WebResult.Success)
                _waiting.Forget(lines);
        }
        catch (IOException exception)
        {
            LogUtils.LogError($"No events can be sent: {exception.Message}");
        }
        finally
        {
            _isUploading = false;
        }

        // Another batch may be complete by now.
        if (IsPackFull)
            Upload().Forget();
    }
}
