/*
 * Decides whether the home screen offers the album, and keeps the album data current. A refresh
 * may start a request in the background; its result is not handed back but read from the caches,
 * where the door also looks to see whether it is open.
 */
using Game.Account.Collections;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Collections;
using Game.Screens.Home;
using Game.Screens.Widgets;

namespace Game.Screens.Collections;

/// <summary>Leads from the home screen to the album of cards, and counts the chapters with new cards.</summary>
[Door(DoorPlace.Album)]
public sealed partial class CollectionsDoor : Door
{
    private readonly CollectionReports _reports = new();
    /// <summary>
    /// Refresh does not wait for the request, so it can run again while one is pending. This flag
    /// then stops a second request.
    /// </summary>
    private bool _isAsking;

    [Dependency] private partial MetagameLiveOpsCollectionsClient Client { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial CollectionArt Art { get; }
    [Dependency] private partial BadgeSystem Badges { get; }
    [Dependency] private partial Screens Screens { get; }

    public override bool IsOpen => CollectionRules.IsOpen(Caches.Account) && Caches.CollectionsCache.ActivePlayerAlbum != null;
    public override int News => Badges.GetBadgeNumber(BadgeType.CollectionAlbumNewsCount);

    public override void Refresh()
    {
        // Asks only if the albums have not been requested in this session, or if the present one
        // is over.
        if (CollectionRules.IsOpen(Caches.Account) && (!Caches.CollectionsCache.HasBeenQueriedInSession || CollectionRules.IsOver(Caches.Account, Caches.Clock.Now())))
            Ask().Forget();
    }

    public override void OnSeen() => _reports.SeeDoor();

    public override void Enter()
    {
        _reports.EnterAlbum();
        Screens.Open<LiveOpsCollectionsViewController>().Forget();
    }

    private async Task Ask()
    {
        if (_isAsking)
            return;

        _isAsking = true;
        try
        {
            await Client.GetPlayerAlbums();
            // Runs only after the albums have arrived; a refused request skips it.
            await Art.Load();
        }
        catch (RequestException refusal)
        {
            _reports.FailToGetAlbums(refusal);
        }
        finally
        {
            // Also reset after a failure, so a later refresh can ask again.
            _isAsking = false;
        }
    }
}
