using System.Globalization;
using Game.Account.Routes;
using Game.LiveOps.Inbox;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Stickers;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Metagame.Connection;
using Game.Metagame.Events;
using Game.Metagame.Friends;
using Game.Metagame.Inbox;
using Game.Metagame.Missions;
using Game.Metagame.Players;
using Game.Metagame.Teams;
using Game.Metagame.Tutorials;
using Game.Platform.Ads;
using Game.Platform.Assets;
using Game.Platform.Clock;
using Game.Platform.Device;
using Game.Platform.Dialogs;
using Game.Platform.Modules;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Support;

namespace Game.Screens.Startup;

/// <summary>The steps between the player's login and the first screen. Their order matters: later steps build on earlier ones.</summary>
/// <remarks>Answers of the server to these steps may arrive after the first screen. Tests can replace any step.</remarks>
public sealed partial class StartupPlan
{
    /// <summary>Steps that are repeated after a reconnect, since a login does not bring their data.</summary>
    private static readonly string[] News = ["promotions", "clan", "presence"];

    private readonly OrderedDictionary<string, Func<Task>> _steps = [];
    private CancellationToken _end;

    private const double SecondsBetweenRequests = 60;

    /// <summary>Seconds to wait for new assets. With a slow server they appear later, on screens that are already open.</summary>
    private const double LongestWaitForAssets = 4;

    /// <summary>The project name under which this game's texts are published.</summary>
    private const string Project = "vennor";

    public StartupPlan()
    {
        Add("what was seen before", PlayerPreferences.Setup);
        Add("name for the makers", NamePlayer);
        Add("published assets", Introduce);
        Add("trusted clock", static () => AppDateTime.IsEnabled = true);
        Add("newer texts", FetchTexts);
        Add("inbox", OpenInbox);
        Add("pages of the operator", () => Pages.Load().Forget());
        Add("characters", ListCharacters);
        Add("upgrades from the tutorial", () => Upgrades.Redeem());
        Add("assets for this player", LoadPublished);
        Add("session report", Report);
        Add("measurements", () => Monitors.Begin());
        Add("offers and journeys", () => LiveOps.Begin());
        Add("live events", () => Ask(Events.GetEvents));
        Add("promotions", () => Ask(Promotions.GetLiveOpsPromos));
        Add("clan", () => Ask(Clan.GetNews));
        Add("clan chat", () => Chat.Begin());
        Add("hints", () => Hints.Begin());
        Add("messages of the makers", PanicSystem.Initialize);
        Add("ads", () => _ = Ads);
        Add("presence", BePresent);
        Add("tomorrow's missions", () => RenewMissions(_end).Forget());
    }

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial Player Player { get; }
    [Dependency] private partial Installation Installation { get; }
    [Dependency] private partial SessionReports Reports { get; }
    [Dependency] private partial IMailbox? Inbox { get; }
    [Dependency] private partial IPerformanceMonitors Monitors { get; }
    [Dependency] private partial ILiveOpsModules LiveOps { get; }
    [Dependency] private partial IClanChat Chat { get; }
    [Dependency] private partial IMenuHints Hints { get; }
    [Dependency] private partial TutorialUpgrades Upgrades { get; }
    [Dependency] private partial MetagameLiveOpsEventsClient Events { get; }
    [Dependency] private partial MetagameLiveOpsClient Promotions { get; }
    [Dependency] private partial MetagameClanClient Clan { get; }
    [Dependency] private partial MetagameTeamClient Team { get; }
    [Dependency] private partial MetagameFriendsClient Friends { get; }
    [Dependency] private partial AccountRefresh Truth { get; }
    [Dependency] private partial MetagameMissionClient Missions { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial AdsSystem Ads { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial AccountMailbox Letters { get; }
    [Dependency] private partial AssetSystem Published { get; }
    [Dependency] private partial OperatorPages Pages { get; }

    /// <summary>Whether the player returns to a running match, and sees the menus only after it.</summary>
    public bool IsInMatch { get; set; }

    public IEnumerable<string> Steps => _steps.Keys;

    /// <summary>Replaces a step.</summary>
    public void Replace(string step, Func<Task> action) => _steps[_steps.ContainsKey(step) ? step : throw new ArgumentException($"There is no step \"{step}\".", nameof(step))] = action;

    /// <summary>Runs all steps. A step that fails is logged and skipped.</summary>
    /// <param name="end">Also cancels the background work that steps have started.</param>
    public async Task Run(CancellationToken end)
    {
        _end = end;
        foreach (var (name, step) in _steps)
        {
            end.ThrowIfCancellationRequested();
            try
            {
                await step();
            }
            catch (Exception failure) when (!end.IsCancellationRequested)
            {
                Log.Error($"The start goes on without \"{name}\".");
                Log.Exception(failure);
                ObservabilityToolsWrapper.RecordException(failure);
            }

            await GameTask.Breathe(end);
        }
    }

    /// <summary>Requests data again that may have changed while there was no connection, or that the new login has reset.</summary>
    public void CatchUp()
    {
        foreach (var name in News)
            _steps[name]().Forget();

        Ask(() => Friends.GetFriends());

        // A login does not bring the saga map, the album and others, for which a match may have counted meanwhile.
        Ask(Truth.Fetch);
    }

    private void Add(string name, Action step) => _steps.Add(name, () =>
    {
        step();
        return Task.CompletedTask;
    });

    private void Add(string name, Func<Task> step) => _steps.Add(name, step);

    /// <summary>Sends a request in the background. Players in the tutorial have no server.</summary>
    private void Ask(Func<Task> request)
    {
        if (Player.HasServerAccount)
            Try().Forget();

        async Task Try()
        {
            try
            {
                await request();
            }
            catch (Exception failure) when (failure is RequestException or OperationCanceledException)
            {
                Log.Warning($"The server did not tell at the start: {failure.Message}");
            }
        }
    }

    /// <summary>Sets the player's id for analytics, mail and crash reports.</summary>
    private void NamePlayer()
    {
        PlayerProfile.PlayerId = Player.PublicId;
        ObservabilityToolsWrapper.SetPlayer(Player.PublicId, Installation.FirstInstallId, Player.Backup.WasRecovered);
    }

    private Task Introduce()
    {
        var tests = Caches.RemoteAbTestCache;
        LocalizationAssetGroupManager.Instance.Initialize(tests);
        StaticImagesAssetGroupManager.Instance.Initialize(tests);
        GameTemplatesAssetGroupManager.Instance.Initialize(tests);
        DynamicSkinAssetGroupManager.Instance.Initialize(tests);
        RemoteSkinAssetGroupManager.Instance.Initialize(tests);
        RemoteStickerAssetGroupManager.Instance.Initialize(tests);
        RemoteSoundbankAssetGroupManager.Instance.Initialize(tests);
        return Published.Start(Servers.BundlesUrl);
    }

    /// <summary>Downloads newer texts, also after each change of language. They show as soon as they have arrived, or with the next start.</summary>
    private void FetchTexts()
    {
        if (Servers.RemoteAssetsApiUrl.Length == 0)
            return;

        var build = long.TryParse(BuildInfo.BuildNumber, CultureInfo.InvariantCulture, out var number) ? number : long.MaxValue;
        var client = new RemoteAssetsClient(Servers.RemoteAssetsApiUrl, Project, build);
        Fetch();
        Localization.LanguageChanged += Fetch;
        _end.Register(() => Localization.LanguageChanged -= Fetch);

        void Fetch() => Localization.DownloadFromRemoteAssetsAsync(client, static (_, _) => { }, 0).Forget();
    }

    /// <summary>Opens the inbox. Mail comes from the account's server, unless a mail service is set.</summary>
    private void OpenInbox()
    {
        // Without a service for news, the account's server provides them.
        if (!ModuleData.Load<MailboxData>().Exists() && Servers.WebUrl.Length > 0)
            Runtime.Current.Set(new MailboxData { Config = { ProductionUrl = Servers.WebUrl } });

        if (Inbox == null)
            Runtime.Current.Set<IMailbox>(new PlayerMailbox(Letters, new MailboxWrapper()));
    }

    /// <summary>Limits the game's animals to those that the server knows.</summary>
    private void ListCharacters()
    {
        var characters = Assets.Load<CharactersConfigObject>("CharactersConfigData")!;
        characters.Setup([.. Caches.Account.Config.Source.ConfigChars.Select(static character => new AllowedCharConfig(character))]);

        // The service keeps the asset in memory between matches. A copy that is loaded anew would know no animals.
        Runtime.Current.Set(characters);
    }

    private Task LoadPublished()
    {
        if (StaticImagesAssetGroupManager.Instance.IsInvalid())
            return Task.CompletedTask;

        var config = new GameConfig(new ContentAssets());
        var loading = Task.WhenAll(
            MetagameAssetGroupManager.Instance.LoadAbTestAssetGroup(),
            DynamicSkinAssetGroupManager.Instance.LoadAbTestAssetGroup(),
            RemoteSkinAssetGroupManager.Instance.LoadAbTestAssetGroup(config),
            RemoteStickerAssetGroupManager.Instance.LoadAbTestAssetGroup(config),
            RemoteSoundbankAssetGroupManager.Instance.LoadAbTestAssetGroup(),
            LocalizationAssetGroupManager.Instance.LoadAbTestAssetGroup(),
            StaticImagesAssetGroupManager.Instance.LoadAbTestAssetGroup(),
            GameTemplatesAssetGroupManager.Instance.LoadAbTestAssetGroup());
        loading.Forget();
        return Task.WhenAny(loading, GameTask.Delay(LongestWaitForAssets, Clock.Unscaled, _end));
    }

    private void Report()
    {
        Reports.StartSession(Player.Backup.WasRecovered);
        Reports.EnterForeground();
        Reports.DescribeDevice();
        Caches.RemoteAbTestCache.SendAnalyticsEvents();
    }

    private void BePresent()
    {
        if (!Session.InGameplay && !IsInMatch)
            Ask(Team.SetPlayerOnline);
    }

    /// <summary>Requests the new daily missions when the old ones expire. Promotions begin and end at the same time.</summary>
    private async Task RenewMissions(CancellationToken end)
    {
        var missions = Caches.MissionsCache;
        while (missions.IsFeatureEnabled)
        {
            if (missions.TimeToExpire() > 0)
            {
                // Missions expire for all players at once. The random delay keeps the clients from asking in the same second.
                await GameTask.Until(() => missions.TimeToExpire() <= 0, end);
                await GameTask.Delay(SecondsBetweenRequests * Runtime.Current.Random.NextDouble(), Clock.Unscaled, end);
            }

            Ask(Missions.GetMissions);
            Ask(Promotions.GetLiveOpsPromos);
            await GameTask.Delay(SecondsBetweenRequests, Clock.Unscaled, end);
        }
    }
}
