using System.Numerics;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Collections;
using Game.Metagame.Collections;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Collections;

/// <summary>A set of cards in the present album. Together its cards form a single picture.</summary>
/// <param name="Chapter">Counted from 1.</param>
/// <param name="Place">Index within its chapter, from 0.</param>
public sealed partial record AlbumSet(int Chapter, int Place)
{
    [Dependency] private static partial MetagameCollectionsCache Cache { get; }
    [Dependency] private static partial CollectionArt Art { get; }
    [Dependency] private static partial AlbumPainter Painter { get; }

    [Bind] public IReadOnlyList<AlbumCard> Cards => field ??= [.. Enumerable.Range(0, Set?.PlayerCards.Count ?? 0).Select(place => new AlbumCard(this, place))];

    [Bind] public string Title => Read(LiveopsCollectionsLocalizer.LocalizeSetTitle);
    [Bind] public string Lore => Read(LiveopsCollectionsLocalizer.LocalizeSetLore);
    [Bind] public string Progress => Set?.GetProgress() is { } progress ? $"{progress.TotalOfStuckCards}/{progress.TotalOfCards}" : "";
    [Bind] public bool IsComplete => Set?.GetProgress().IsComplete == true;
    [Bind] public Sprite? Land => Picture is var picture && picture.Exists() ? Painter.Show(picture.Land) : null;
    [Bind] public Sprite? Front => Picture is var picture && picture.Exists() ? Painter.Show(picture.Front) : null;

    /// <summary>The picture of which each card shows a part.</summary>
    public CollectionPicture? Picture => Set is { } set ? Art.FindPicture(set) : null;

    /// <summary>The set in its present state.</summary>
    public Set? Set => Cache.ActivePlayerAlbum?.GetChapter(Chapter)?.Sets.ElementAtOrDefault(Place);

    /// <summary>Finds a card in the album by its index.</summary>
    public static AlbumCard? FindCard(ulong index)
    {
        var chapters = Cache.ActivePlayerAlbum?.Chapters;
        for (var chapter = 0; chapter < chapters?.Count; chapter++)
        {
            for (var place = 0; place < chapters[chapter].Sets.Count; place++)
            {
                var cards = chapters[chapter].Sets[place].PlayerCards;
                for (var card = 0; card < cards.Count; card++)
                {
                    if (cards[card].Card?.Index == index)
                        return new AlbumSet(chapter + 1, place).Cards[card];
                }
            }
        }

        return null;
    }

    private string Read(Func<Album, Chapter, Set, string> write) => Cache.ActivePlayerAlbum is { } album && album.GetChapter(Chapter) is { } chapter && Set is { } set ? write(album, chapter, set) : "";
}

/// <summary>A card of the present album, whether the player has it or not.</summary>
/// <param name="Place">Index within its set, from 0.</param>
public sealed partial record AlbumCard(AlbumSet Set, int Place)
{
    private const float StarSize = 28;

    /// <summary>Size of the part of the set's picture that a card shows.</summary>
    private static readonly Vector2 Window = new(172, 241);

    [Dependency] private static partial RewardPictures Pictures { get; }
    [Dependency] private static partial AlbumPainter Painter { get; }

    [Bind] public bool IsStuck => PlayerCard is { Stuck: true };
    [Bind] public string Number => $"{Card?.Index:00}";
    [Bind] public string Name => StringUtils.GetLocalizedStringWithFallbackWithPreprocessing(Card?.Name ?? "", $"card_rarity_{Rarity}", TextProcessingMode.None);
    [Bind] public PanelLook Look => Pictures.FindLook((MetagameRarityType)Rarity);
    [Bind] public Vector2 Stars => new(StarSize * Rarity, StarSize);
    [Bind] public Sprite? Land => Set.Land;
    [Bind] public Sprite? Front => Set.Front;
    [Bind] public Vector2 LandSize => Window with { X = Window.X * Set.Cards.Count };
    [Bind] public Vector2 LandPlace => new(-Window.X * Place, 0);

    /// <summary>The animal on the card; none if the player lacks the card.</summary>
    [Bind] public Sprite? Figure => IsStuck ? Painter.Show(Painted) : null;

    [Bind] public Vector2 FigureSize => new(Painted?.Size ?? 0);
    [Bind] public Vector2 FigurePlace => Painted?.At ?? default;
    [Bind] public Vector3 FigureScale => Painted is { LooksBack: true } ? new(-1, 1, 1) : Vector3.One;

    public int Rarity => Math.Clamp((int)(Card?.Rarity ?? 1), 1, PackContents.HighestRarity);

    internal CollectionFigure? Painted => Set.Picture is var picture && picture.Exists() ? picture.Figures.ElementAtOrDefault(Place) : null;

    private PlayerCard? PlayerCard => Set.Set?.PlayerCards.ElementAtOrDefault(Place);
    private Card? Card => PlayerCard?.Card;
}
