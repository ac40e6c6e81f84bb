using Engine.Ui;
using Game.Account.Collections;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Collections;
using Game.Platform.Assets;
using Game.Platform.Reporting;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>Finds the pictures of an album. They are published with the album or belong to the game. The name of an animal stands for its portrait.</summary>
public sealed partial class CollectionArt
{
    private const string Characters = "CharactersConfigData";

    private readonly Dictionary<string, IAssetDataGroup?> _published = [];
    private readonly Changes _changes = new();

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial IAssetCatalogWrapper Catalog { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private Album? Album => CollectionRules.FindActive(Caches.Account);

    /// <summary>Returns the animal on a card as a small picture.</summary>
    public Sprite? FindCard(ulong cardIndex)
    {
        foreach (var set in Album?.Chapters.SelectMany(static chapter => chapter.Sets) ?? [])
        {
            for (var place = 0; place < set.PlayerCards.Count; place++)
            {
                if (set.PlayerCards[place].Card is { } card && card.Index == cardIndex)
                    return Find(card.AssetCatalogKey) is var face && face.Exists() ? face : FindPicture(set) is var picture && picture.Exists() ? picture.Figures.ElementAtOrDefault(place)?.Face : null;
            }
        }

        return null;
    }

    /// <summary>Returns the picture that the cards of a set form together.</summary>
    public CollectionPicture? FindPicture(Set set) => FindAsset<CollectionPicture>(set.AssetCatalogKey);

    public Sprite? FindPack(string packId) => Describe(packId) is { } pack ? Find(pack.AssetCatalogKey) : null;

    /// <summary>Returns the number of cards in a pack; 0 if the album does not know the pack.</summary>
    public int CountCards(string packId) => Describe(packId)?.NumCards ?? 0;

    /// <summary>Loads the published pictures of all albums, including those that are only announced.</summary>
    public Task Load() => Task.WhenAll(Caches.CollectionsCache.PlayerAlbums.Concat(Caches.CollectionsCache.WarmUpAlbums).SelectMany(static album => album.Bundle).Select(Load));

    private Pack? Describe(string packId) => Album?.Packs.FirstOrDefault(pack => $"{pack.Id}" == packId);

    private Sprite? Find(string key)
    {
        var picture = FindAsset<Sprite>(key);
        if (picture.Exists() || key.Length == 0)
            return picture;

        var animal = Assets.Load<CharactersConfigObject>(Characters)!.CharactersData.Find(character => character.Key == key);
        return animal.Exists() ? animal.CharIcon : null;
    }

    private T? FindAsset<T>(string key) where T : DataAsset
    {
        _changes.Read();
        if (key.Length == 0)
            return null;

        var published = _published.Values.Where(static group => group.Exists()).Select(group => group!.GetAsset<T>(key)).FirstOrDefault(static asset => asset.Exists());
        return published.Exists() ? published : Assets.Main.Contains(key) ? Assets.Load<T>(key) : null;
    }

    private async Task Load(Protos.Bundle bundle)
    {
        if (!_published.TryAdd(bundle.Label, null))
            return;

        try
        {
            _published[bundle.Label] = await Catalog.LoadAssetGroup(bundle.Label);
            _changes.Raise();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            _published.Remove(bundle.Label);
            ObservabilityToolsWrapper.RecordException(exception);
        }
    }
}
