using System.Collections.Specialized;
using System.Globalization;
using Game.Platform.Clock;
using Game.Platform.Device;
using Game.Platform.Modules;
using Game.Platform.Reporting;
using Game.Platform.Web;

namespace Game.Platform.RemoteSettings;

public sealed partial class RemoteConfig
{
    private readonly List<NameValueCollection> _customParametersList = [];
    private HTTPClientGet _httpClientGet = GetSecurely;
    private double _downloadTime;
    private int _attempt;
    private bool _downloading;
    private bool _downloadAgain;
    private bool _isForced;

    /// <summary>The parameters that identify the client to the service: the device, the build, and those that modules have added.</summary>
    public static NameValueCollection GetQueryParameters()
    {
        var query = new NameValueCollection
        {
            { "region", Region.Id },
            { "language", Region.Locale },
            { "os_v", DeviceInfo.SystemVersion },
            { "device_type", DeviceInfo.Model },
            { "adid", "" }, // only phones have one
            { "activation_date", Installation.ActivationDate },
            { "fiu", Installation.FirstInstallId },
            { "fresh_install", Installation.IsFirstSession ? "True" : "False" },
            { "platform", "android" },
            { "build_n", BuildInfo.BuildNumber },
            { "lib_v", ApiVersion },
            { "game_v", BuildInfo.AppVersion },
            { "bundle_id", BuildInfo.Data?.BundleIdentifier ?? "" },
        };
        var instance = Instance;
        if (!instance.Exists())
            return query;

        foreach (var parameters in instance._customParametersList)
            query.Add(parameters);

        return query;
    }

    private static void GetSecurely(
        string url, string path, string login, string password, Action<bool, string> callback, NameValueCollection query) =>
        SecureNetworking.Get(url, path, login, password, answer => callback(answer?.IsSuccess ?? false, answer?.DataAsText ?? ""), query);

    private void DownloadForced()
    {
        _isForced = true;
        _downloadAgain = _downloading;
        Download();
    }

    private void Download()
    {
        // After a timeout, a new download starts, so that a service that never answers does not block all later ones.
        if (_downloading && Runtime.Current.Time.RealNow - _downloadTime < DownloadTimeoutSeconds)
            return;

        var settings = ModuleData.Load<RemoteConfigData>();
        var access = settings.Exists() ? settings.Access : new ConfigAccess();
        var attempt = ++_attempt;
        _downloading = true;
        _downloadTime = Runtime.Current.Time.RealNow;
        var start = AppDateTime.UtcNow;
        Events.DownloadStarted?.Invoke();
        if (access.ProductionUrl.Length == 0 && _httpClientGet == GetSecurely)
            Finish(attempt, false, "", start);
        else
        {
            _httpClientGet(
                access.ProductionUrl, "/config", access.ProductionUserName, access.ProductionPassword,
                (success, body) => Finish(attempt, success, body, start), GetQueryParameters());
        }
    }

    private void Finish(int attempt, bool success, string body, DateTime start)
    {
        if (!this.Exists() || attempt != _attempt)
            return;

        // An invalid document must not replace a valid one.
        success &= IsDocument(body);
        _downloading = false;
        if (_downloadAgain)
        {
            _downloadAgain = false;
            Download();
        }
        else if (success)
        {
            var isForced = _isForced;
            _isForced = false;
            UpdateLocalConfig(body, isForced);
            Events.DownloadFinished?.Invoke();
        }
        else
            Events.DownloadFailed?.Invoke();

        Report(success, body, start);
    }

    private void Report(bool success, string body, DateTime start)
    {
        var duration = (int)(AppDateTime.UtcNow - start).TotalMilliseconds;
        var parameters = new Dictionary<string, string> { ["success"] = success ? "True" : "False" };
        if (!success)
            parameters["response"] = body;

        parameters["duration"] = duration.ToString(CultureInfo.InvariantCulture);
        _monitor.LogEvent("download", parameters);
    }
}
