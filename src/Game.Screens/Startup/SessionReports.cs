using System.Globalization;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Players;
using Game.Platform.Clock;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.Screens.Startup;

/// <summary>Tells analytics about the start of sessions: the player's progress, and the device.</summary>
public sealed partial class SessionReports
{
    private const string LastSession = "LastStartSession";
    private const string TimePlayed = "TotalTimePlayed";

    private bool _isFirstLoading = true;
    private double _loadingStart;
    private double? _foregroundStart;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial QualityManager Quality { get; }
    [Dependency] private partial IRenderDevice? Graphics { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    /// <param name="isRecovered">Whether the account was restored from the backup of an earlier installation.</param>
    public void StartSession(bool isRecovered)
    {
        var counters = Analytics.Counters;
        var (player, subscription) = (Caches.PlayerCache, Caches.SubscriptionCache);
        var characters = Caches.InventoryCache.GetUnlockedCharacters();
        Analytics.Send(new PlayerStatus(
            player.Trophies,
            InventoryReportTexts.Describe(characters),
            Join(Caches.InventoryCache.GetAllCharacters().SelectMany(static character => character.OwnedSkins, static (character, skin) => $"{skin}:{character.Id}"), static skin => skin),
            TextOrNone(DescribeChests()),
            TextOrNone(Join(Caches.StickerCache.StickersKeys, static key => key)),
            new WalletParameters(Caches),
            Caches.LiveOpsEventsCache.GetAllExpiredCurrencyBalance(),
            Caches.LiveOpsEventsCache.CountAvailableRewards(),
            Time(counters.GetInt(TimePlayed, 0)),
            counters.GetInt("NumberOfPurchases", 0) > 0,
            Time(counters.GetDateDiff("LastIapDate").TotalSeconds),
            counters.GetFloat("CumulativeSpend", 0),
            counters.GetInt("NumberOfPurchases", 0),
            Time(counters.GetDateDiff(LastSession).TotalSeconds),
            Caches.ClanCache.HasClan ? Caches.ClanCache.ClanId : "none",
            subscription.IsSubscriber,
            Caches.Account.Get<Protos.Subscription>().Data.ExpiresAt,
            Quality.CurrentQuality.Name,
            PlayerPreferences.MaxFps,
            isRecovered,
            TextOrNone(Caches.DescribeItems()),
            TextOrNone(DescribeInstincts(characters))));
        counters.SetDate(LastSession, AppDateTime.UtcNow);
    }

    public void EnterForeground() => _foregroundStart = Runtime.Current.Time.RealNow;

    /// <summary>Adds the time since the player came back to the time played.</summary>
    /// <remarks>It uses the device's clock: the server's time stands still while no time server can be reached.</remarks>
    public void EnterBackground()
    {
        if (_foregroundStart is { } start)
            Analytics.Counters.IncrementIntValue(TimePlayed, (int)(Runtime.Current.Time.RealNow - start));

        _foregroundStart = null;
    }

    /// <summary>Runs when the loading screen appears.</summary>
    public void StartLoading()
    {
        _loadingStart = Runtime.Current.Time.RealNow;
        Analytics.Send(new StartedLoading(_isFirstLoading, new LoadingPlace()));
    }

    /// <summary>Runs when the loading screen has gone.</summary>
    public void EndLoading()
    {
        var milliseconds = (int)((Runtime.Current.Time.RealNow - _loadingStart) * 1000);
        Analytics.Send(new EndedLoading(_isFirstLoading, milliseconds, new LoadingPlace()));
        _isFirstLoading = false;
    }

    /// <summary>Reports the device, once for each run of the program.</summary>
    public void DescribeDevice()
    {
        if (Session.IsDeviceReported)
            return;

        Session.IsDeviceReported = true;
        var (memory, processor) = (GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20, Processor.Read());
        Analytics.Send(new DeviceSettings(
            DeviceInfo.Model, DeviceInfo.SystemVersion, memory, Environment.ProcessorCount, processor.Megahertz, processor.Name, Graphics is { } device ? new GraphicsParameters(device) : null));
    }

    private static string? TextOrNone(string text) => text.Length > 0 ? text : null;

    private static string Join<T>(IEnumerable<T> things, Func<T, string> describe) => string.Join('|', things.Select(describe));

    private static string Time(double seconds) => ((float)seconds).ToString(CultureInfo.InvariantCulture);

    private string DescribeChests()
    {
        var now = Caches.Clock.Now();
        return Join(
            Caches.ChestCache.MatchChests.Where(static chest => !chest.IsNull),
            chest => $"{chest.Type}:{(chest.IsLocked ? chest.TotalSecondsToOpen : chest.GetRemainingTime(now))}:{chest.GetPrice(now)}");
    }

    private string DescribeInstincts(IEnumerable<Game.Account.Characters.MetagameCharacter> characters) =>
        Join(characters.SelectMany(character => Caches.InventoryCache.GetCharacterUpgrade(character.Id).AchievedPrimalInstincts?.Keys ?? []), static key => key);

    [AnalyticsParameters(HasCapitalKeys = true)]
    private sealed record LoadingPlace
    {
        public string Locale => Region.Id;

        /// <summary>The system's name in place of the computer's own, which may contain that of its owner.</summary>
        public string DeviceName => RuntimeInformation.RuntimeIdentifier;

        public string DeviceModel => DeviceInfo.Model;

        /// <summary>Each build supports one processor architecture.</summary>
        public bool SupportsMultipleAbi => false;
    }

    [AnalyticsEvent("StartLoadingScreen")] private sealed record StartedLoading(bool First, LoadingPlace Place);
    [AnalyticsEvent("EndLoadingScreen")] private sealed record EndedLoading(bool First, int LoadingTime, LoadingPlace Place);

    [AnalyticsEvent("PlayerStatus")]
    private sealed record PlayerStatus(
        int PlayerTrophies,
        string CharactersOwned,
        string SkinsOwned,
        string? ChestsInChestSlot,
        string? StickersOwned,
        WalletParameters Wallet,
        [property: AnalyticsKey("eventExpiredCurrencyBalance_")] Dictionary<string, int> ExpiredCurrencies,
        int LiveEventAvailableRewards,
        string TotalTimePlayed,
        bool IsBuyer,
        string TimeSinceLastPurchase,
        float CumulativeSpend,
        int NumberOfPurchases,
        string TimeSinceLastSession,
        string ClanId,
        bool IsSubscriber,
        ulong SubscriptionExpiry,
        string QualityManagerLevel,
        int PlayerPrefsMaxFps,
        bool AccountRecoveredFromBackup,
        string? Items,
        string? PrimalInstincts);

    [AnalyticsEvent("DeviceSettings")]
    private sealed record DeviceSettings(
        string DeviceModel, string OperatingSystem, long SystemMemorySize, int ProcessorCount, int ProcessorFrequency, string ProcessorType, GraphicsParameters? Graphics);

    /// <summary>Properties of the graphics device. Values that are always true belong to the minimum that the game needs.</summary>
    [AnalyticsParameters]
    private sealed record GraphicsParameters(
        bool SupportsInstancing, bool SupportsShadows, string GraphicsDeviceName, string GraphicsDeviceType, string GraphicsDeviceVendor, string GraphicsDeviceVersion,
        int GraphicsMemorySize, bool GraphicsMultiThreaded, int GraphicsShaderLevel, int MaxTextureSize, int MaxCubemapSize,
        [property: AnalyticsKey("supports2DArrayTextures")] bool HasArrayTextures, [property: AnalyticsKey("supports3DRenderTextures")] bool HasDeepRenderTextures,
        [property: AnalyticsKey("supports3DTextures")] bool HasDeepTextures, int SupportedRenderTargetCount, bool SupportsComputeShaders, bool SupportsCubemapArrayTextures,
        string SupportedTextureFormat, string SupportedRenderTextureFormat, bool SupportsSeparatedRenderTargetsBlend, bool SupportsSetConstantBuffer)
    {
        public GraphicsParameters(IRenderDevice device)
            : this(
                true, true, device.Name, IRenderDevice.Api, device.Vendor, device.Version,
                device.Limits.Memory, false, device.Limits.ShaderLevel, device.Limits.TextureSize, device.Limits.CubemapSize,
                true, true, true, device.Limits.RenderTargets, device.Limits.HasComputeShaders, device.Limits.HasCubemapArrays,
                string.Join(',', Enum.GetNames<TextureFormat>()), nameof(TextureFormat.Rgba32), device.Limits.HasSeparateBlending, true)
        {
        }
    }
}
