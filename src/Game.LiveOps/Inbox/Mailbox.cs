using System.Collections.Specialized;
using System.Globalization;
using System.Text.Json;
using Game.Platform.Device;
using Game.Platform.Modules;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Platform.Web;

namespace Game.LiveOps.Inbox;

/// <summary>Loads the list of mails from the publisher's service, and stores which ones the player has read.</summary>
/// <param name="path">The name of the game's mailbox at the service.</param>
/// <param name="parameters">Additional query parameters for the service.</param>
public sealed partial class Mailbox(string path, IReadOnlyDictionary<string, string> parameters)
{
    private const int FirstRetrySeconds = 1;
    private const int TimeoutSeconds = 30;

    private int _secondsToRetry = FirstRetrySeconds;
    private bool _isLoading;

    [Dependency] private static partial PreferenceStore Store { get; }

    /// <summary>Raised when the list has been loaded again.</summary>
    public event Action<IReadOnlyList<Mail>>? OnMailUpdate;

    public IReadOnlyList<Mail> Mails { get; private set; } = [];

    private static string Url => ModuleData.Load<MailboxData>() is var data && data.Exists() ? data.Config.ProductionUrl : "";

    /// <summary>The address of the page that shows the mails; empty if there is no service.</summary>
    public string GetMainHtmlUri() => Url.Length == 0 ? "" : SecureNetworking.BuildAddress(Url, $"public/{path}/html", null);

    /// <summary>The query parameters that describe the player and the device.</summary>
    public NameValueCollection GetParams()
    {
        var all = new NameValueCollection
        {
            ["player"] = PlayerProfile.PlayerId,
            ["platform"] = "android",
            ["region"] = Region.Id,
            ["language"] = LocalizationManager.SelectedLanguage,
            ["build_number"] = BuildInfo.BuildNumber,
        };
        foreach (var (name, value) in parameters)
            all[name] = value;

        return all;
    }

    /// <summary>True if the service has the page.</summary>
    public async Task<bool> HasPage() =>
        Url.Length > 0 && (await WebRequest.Get(SecureNetworking.BuildAddress(Url, $"public/{path}/html", GetParams()), TimeoutSeconds).Send()).Result == WebResult.Success;

    /// <summary>Loads the list. Retries with growing pauses while the service fails.</summary>
    public void LoadMails()
    {
        var url = Url;
        if (_isLoading || url.Length == 0 || OnMailUpdate == null)
        {
            _secondsToRetry = FirstRetrySeconds;
            return;
        }

        _isLoading = true;
        SecureNetworking.Get(url, $"public/{path}/news", "", "", response => Take(response).Forget(), GetParams());
    }

    /// <summary>Marks mails as read, together with all older ones of the same types.</summary>
    public void ReadMails(IReadOnlyList<Mail> read)
    {
        foreach (var sameType in read.GroupBy(static mail => mail.Type))
        {
            var newest = Math.Max(GetLastSeen(sameType.Key), sameType.Max(static mail => mail.ReleaseEpoch));
            Store.SetString(PlayerPreferences.LastSeenMail(sameType.Key), newest.ToString(CultureInfo.InvariantCulture));
        }

        Mark();
    }

    private static long GetLastSeen(string type) => long.TryParse(Store.GetString(PlayerPreferences.LastSeenMail(type)), CultureInfo.InvariantCulture, out var seen) ? seen : 0;

    private async Task Take(SecureNetworking.Response? response)
    {
        if (response is null or { StatusCode: >= 500 })
        {
            var wait = _secondsToRetry;
            _secondsToRetry *= 2;
            await GameTask.Delay(wait);
            _isLoading = false;
            LoadMails();
            return;
        }

        // After a refusal there is no automatic retry, but the next call may try again.
        (_isLoading, _secondsToRetry) = (false, FirstRetrySeconds);
        if (response.IsSuccess)
            Read(response.DataAsText);
    }

    private void Read(string text)
    {
        try
        {
            if (JsonText.Read<Mail[]>(text) is not { } mails)
                return;

            Mails = [.. mails.Where(static mail => mail.IsValid)];
            Mark();
            OnMailUpdate?.Invoke(Mails);
        }
        catch (JsonException)
        {
            Log.Error($"[VrelMailbox] Failed to deserialize mail JSON: {text}");
        }
    }

    private void Mark()
    {
        foreach (var mail in Mails)
            mail.IsNew = GetLastSeen(mail.Type) < mail.ReleaseEpoch;
    }
}
