/*
 * Turns moments in the album screens into analytics events: a public method builds one of the
 * private records and hands it to the analytics service. Events about visits carry a snapshot of
 * the active album, which is read from the caches while the event is built, so callers pass at
 * most a chapter number. The methods for failed requests write an error to the log first, then
 * send the league with the message and code of the refusal.
 */
using Game.Account.Collections;
using Game.Account.Routes;
using Game.Metagame;
using Game.Platform.Reporting;
using Game.Platform.Texts;

namespace Game.Screens.Collections;

/// <summary>Reports to analytics what players do with their albums.</summary>
internal sealed partial class CollectionReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// Built anew on each read, so an event describes the album that is active at that moment.
    /// Without an album or a schedule, the dates and the id become 0 instead of raising an
    /// exception, so the event is still sent.
    /// </summary>
    private AlbumParameters Album
    {
        get
        {
            var album = Caches.CollectionsCache.ActivePlayerAlbum;
            return new AlbumParameters(album?.Scheduling?.StartDate?.Seconds ?? 0, album?.Scheduling?.EndDate?.Seconds ?? 0, Caches.PlayerCache.League, album?.Id ?? 0);
        }
    }

    public void SeeDoor() => Analytics.Send(new IconSeen(Album));

    public void EnterAlbum() => Analytics.Send(new AlbumEntered(Album));

    public void EnterChapter(int number)
    {
        // If there is no album or no such chapter, the default progress stands in and the event
        // still goes out. In a chapter of 9 cards with 6 stuck, the event carries 6 owned and 3
        // missing.
        var progress = Caches.CollectionsCache.ActivePlayerAlbum?.GetChapter(number)?.GetProgress() ?? default;
        Analytics.Send(new ChapterEntered(Album, number, progress.TotalOfStuckCards, progress.TotalOfCards - progress.TotalOfStuckCards));
    }

    public void FailToGetAlbums(RequestException refusal)
    {
        Log.Error($"[liveops collections] GetPlayerAlbums failed: {refusal.Message} ({refusal.Code})");
        Analytics.Send(new AlbumsMissing(Caches.PlayerCache.League, refusal.Message, refusal.Code));
    }

    public void FailToDescribePacks(IEnumerable<string> packs, RequestException refusal)
    {
        Log.Error($"[liveops collections] BulkGetPackDetails failed: {refusal.Message} ({refusal.Code})");
        // The ids become one text, so "a" and "b" are sent as "a;b".
        Analytics.Send(new PacksUnknown(Caches.PlayerCache.League, refusal.Message, refusal.Code, string.Join(';', packs)));
    }

    public void FailToCollect(AlbumMilestone milestone, RequestException refusal)
    {
        Log.Error($"[liveops collections] GetRewardForCompletedMilestone failed: {refusal.Message} ({refusal.Code})");
        // The album id comes from the milestone, not from the cache, so it stays right even if
        // another album has become active. The type is sent as the name of its enum member, so
        // renaming that member changes the reported data.
        Analytics.Send(new RewardMissing(Caches.PlayerCache.League, milestone.AlbumId, $"{milestone.Type}", milestone.Index, refusal.Message, refusal.Code));
    }

    /// <summary>
    /// The "property:" target puts each key on the generated property. Without it, the attribute
    /// would land on the constructor parameter.
    /// </summary>
    [AnalyticsParameters]
    private sealed record AlbumParameters([property: AnalyticsKey("collection_start_date")] long Start, [property: AnalyticsKey("collection_end_date")] long End, int League, [property: AnalyticsKey("promo_id")] long Id);

    [AnalyticsEvent("collections_icon_appear")] private sealed record IconSeen(AlbumParameters Album);

    [AnalyticsEvent("collections_enter_album")] private sealed record AlbumEntered(AlbumParameters Album);

    [AnalyticsEvent("collections_enter_chapter")]
    private sealed record ChapterEntered(AlbumParameters Album, [property: AnalyticsKey("chapter_id")] int Chapter, [property: AnalyticsKey("unique_cards")] int Owned, [property: AnalyticsKey("missing_cards")] int Missing);

    [AnalyticsEvent("collections_get_player_albums_failed")]
    private sealed record AlbumsMissing(int League, [property: AnalyticsKey("error_message")] string Message, [property: AnalyticsKey("error_code")] string Code);

    [AnalyticsEvent("collections_bulk_get_pack_details_failed")]
    private sealed record PacksUnknown(int League, [property: AnalyticsKey("error_message")] string Message, [property: AnalyticsKey("error_code")] string Code, [property: AnalyticsKey("requested_pack_ids")] string Packs);

    [AnalyticsEvent("collections_collect_milestone_reward_failed")]
    private sealed record RewardMissing(
        int League, [property: AnalyticsKey("album_id")] long Album, [property: AnalyticsKey("milestone_type")] string Type, [property: AnalyticsKey("milestone_index")] int Index,
        [property: AnalyticsKey("error_message")] string Message, [property: AnalyticsKey("error_code")] string Code);
}
