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

    /// <summary>What the server did not want to open when it was last asked.</summary>
    private IReadOnlyList<Reward> _leftClosed = [];

    /// <summary>Why observers are called.</summary>
    public enum UpdateReason
    {
        Unknown,
        AlbumsUpdated,
        PackDetailsUpdated,
    }

    /// <summary>Those that can be collected.</summary>
    public IReadOnlyList<Album> PlayerAlbums => [.. Data.Albums.Where(static album => !album.WarmUp)];

    /// <summary>Those that are announced.</summary>
    public IReadOnlyList<Album> WarmUpAlbums => [.. Data.Albums.Where(static album => album.WarmUp)];

    public Album? ActivePlayerAlbum => CollectionRules.FindActive(Account);

    /// <summary>What the player has got and not opened, as when the program ended before he could.</summary>
    public IReadOnlyList<Reward> PacksToOpen => [.. Account.Get<UnopenedPacks>().Data.Packs.Where(pack => !_leftClosed.Any(left => ReferenceEquals(left, pack)))];

    /// <summary>The server has told the albums in this run of the program.</summary>
    public bool HasBeenQueriedInSession { get; private set; }

    public override void UpdateCache(GetPlayerAlbumsAnswer? data)
    {
        HasBeenQueriedInSession = true;

        // Cards that are news belong to an album that has ended.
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

    /// <summary>What a pack can hold; none until somebody has asked the server.</summary>
    public GetPackDetailsAnswer? GetPackDetails(string packId)
    {
        Changes.Read();
        return _packs.GetValueOrDefault(packId);
    }

    /// <summary>Puts what packs held into the album, whose chapters count the new cards until the player has looked.</summary>
    internal void Unpack(IReadOnlyCollection<Reward> rewards)
    {
        var news = PlayerPreferences.GetCollectionAlbumNews();
        foreach (var chapter in CollectionRules.Unpack(Account, rewards))
            news[chapter] = news.GetValueOrDefault(chapter) + 1;

        PlayerPreferences.SetCollectionAlbumNews(news);
        _leftClosed = [.. Account.Get<UnopenedPacks>().Data.Packs];
    }
}
