using System.Collections.Specialized;
using System.Globalization;
using System.Text.Json;
using Game.Platform.Device;
using Game.Platform.Modules;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Platform.Web;

namespace Game.LiveOps.Inbox;

/// <summary>Fetches the list of news, remembers what the player has read of it, and knows the pages that show it.</summary>
/// <param name="path">Names the game's mailbox there.</param>
/// <param name="parameters">Tells the service more than every game does.</param>
public sealed partial class Mailbox(string path, IReadOnlyDictionary<string, string> parameters)
{
    private const int ShortestWait = 1;
    private const int LongestWaitSeconds = 30;

    private int _secondsToRetry = ShortestWait;
    private bool _isLoading;

    [Dependency] private static partial PreferenceStore Store { get; }

    /// <summary>The list has come anew.</summary>
    public event Action<IReadOnlyList<Mail>>? OnMailUpdate;

    public IReadOnlyList<Mail> Mails { get; private set; } = [];

    private static string Url => ModuleData.Load<MailboxData>() is var data && data.Exists() ? data.Config.ProductionUrl : "";

    /// <summary>The page that shows the news; empty when there is no service.</summary>
    public string GetMainHtmlUri() => Url.Length == 0 ? "" : SecureNetworking.BuildAddress(Url, $"public/{path}/html", null);

    /// <summary>What the service wants to know of who asks.</summary>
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

    /// <summary>Asks the service whether it has the page.</summary>
    public async Task<bool> HasPage() =>
        Url.Length > 0 && (await WebRequest.Get(SecureNetworking.BuildAddress(Url, $"public/{path}/html", GetParams()), LongestWaitSeconds).Send()).Result == WebResult.Success;

    /// <summary>Asks for the list, again and again while the service is out of order.</summary>
    public void LoadMails()
    {
        var url = Url;
        if (_isLoading || url.Length == 0 || OnMailUpdate == null)
        {
            _secondsToRetry = ShortestWait;
            return;
        }

        _isLoading = true;
        SecureNetworking.Get(url, $"public/{path}/news", "", "", response => Take(response).Forget(), GetParams());
    }

    /// <summary>Notes that the player has read something, and with it all that came before it.</summary>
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

        // Who was refused may ask again, but not by himself.
        (_isLoading, _secondsToRetry) = (false, ShortestWait);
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
