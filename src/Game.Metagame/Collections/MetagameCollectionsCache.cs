using System.Globalization;
using Game.Account.Collections;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Collections;

/// <summary>The player's albums of cards.</summary>
public sealed class MetagameCollectionsCache(MetagameCacheCollection caches)
    : ReasonedCache<MetagameCollectionsCache, GetPlayerAlbumsAnswer, MetagameCollectionsCache.UpdateReason>(caches, UpdateReason.Unknown)
{
    private readonly Dictionary<string, GetPackDetailsAnswer> _packs = [];

    /// <summary>Packs that the server did not open when last asked.</summary>
    private IReadOnlyList<Reward> _leftClosed = [];

    /// <summary>The reason why observers are called.</summary>
    public enum UpdateReason
    {
        Unknown,
        AlbumsUpdated,
        PackDetailsUpdated,
    }

    /// <summary>The albums that can be collected.</summary>
    public IReadOnlyList<Album> PlayerAlbums => [.. Data.Albums.Where(static album => !album.WarmUp)];

    /// <summary>The albums that are only announced.</summary>
    public IReadOnlyList<Album> WarmUpAlbums => [.. Data.Albums.Where(static album => album.WarmUp)];

    public Album? ActivePlayerAlbum => CollectionRules.FindActive(Account);

    /// <summary>The packs that the player has not opened, for instance because the client ended before.</summary>
    public IReadOnlyList<Reward> PacksToOpen => [.. Account.Get<UnopenedPacks>().Data.Packs.Where(pack => !_leftClosed.Any(left => ReferenceEquals(left, pack)))];

    /// <summary>True if the albums have been loaded since the start of the client. Before the player's league has an album, there is nothing to load.</summary>
    public bool HasBeenQueriedInSession { get; private set; }

    public override void UpdateCache(GetPlayerAlbumsAnswer? data)
    {
        HasBeenQueriedInSession = CollectionRules.IsOpen(Account);

        // The server may have had no album for them.
        _leftClosed = [];

        // Without any collected card, the marks for new cards belong to an album that has ended.
        if (data?.Albums.Any(static album => album.GetProgress().TotalOfStuckCards > 0) != true)
            PlayerPreferences.SetCollectionAlbumNews([]);

        Explain(UpdateReason.AlbumsUpdated);
        base.UpdateCache(data);
    }

    public void UpdateCache(IEnumerable<GetPackDetailsAnswer> details)
    {
        foreach (var pack in details)
            _packs[pack.Pack.Id.ToString(CultureInfo.InvariantCulture)] = pack;

        NotifyObserversWithReason(UpdateReason.PackDetailsUpdated);
    }

    public IReadOnlyList<string> GetUnknownPackIDs(IEnumerable<string> packIds) => [.. packIds.Where(packId => !_packs.ContainsKey(packId))];

    /// <summary>The possible contents of a pack; null if they have not been loaded.</summary>
    public GetPackDetailsAnswer? GetPackDetails(string packId)
    {
        Changes.Read();
        return _packs.GetValueOrDefault(packId);
    }

    /// <summary>Adds the contents of packs to the album. Each chapter counts its new cards until the player has looked at it.</summary>
    internal void Unpack(IReadOnlyCollection<Reward> rewards)
    {
        var news = PlayerPreferences.GetCollectionAlbumNews();
        foreach (var chapter in CollectionRules.Unpack(Account, rewards))
            news[chapter] = news.GetValueOrDefault(chapter) + 1;

        PlayerPreferences.SetCollectionAlbumNews(news);
        _leftClosed = [.. Account.Get<UnopenedPacks>().Data.Packs];
    }
}
