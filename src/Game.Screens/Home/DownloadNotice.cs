using Game.Metagame;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Characters;
using Game.Screens.Widgets;
using Region = Game.Platform.Device.Region;

namespace Game.Screens.Home;

/// <summary>Asks players to wait with a match if other players in it could use content that is not downloaded yet.</summary>
internal sealed partial class DownloadNotice
{
    /// <summary>Up to this number of trophies, opponents only use content that comes with the program.</summary>
    private const int TrophiesOfBeginners = 83;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }
    [Dependency] private partial AnimalLooks Animals { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <returns>Whether the player has to wait, and has been told so.</returns>
    public async Task<bool> Show(bool isTeam)
    {
        if (Downloads is not { HasAssetsToDownload: true } || (!isTeam && Caches.PlayerCache.Trophies <= TrophiesOfBeginners && HasLooksOfAll))
            return false;

        Analytics.Send(new Blocked(Caches.PlayerCache.League, PlayerPreferences.AutoRegion, PlayerPreferences.Region, Region.Id));
        await Screens.Tell("notice", "notice_asset_bundles_message_general", title: "notice_asset_bundles_title");
        return true;
    }

    private bool HasLooksOfAll => Caches.InventoryCache.GetUnlockedCharactersKeys().TrueForAll(id => Animals.Find(id, 0).Exists());

    [AnalyticsEvent("PlayButtonBlocked")]
    private sealed record Blocked(int League, string AutoRegion, string ChosenRegion, [property: AnalyticsKey("Locale")] string Locale);
}
