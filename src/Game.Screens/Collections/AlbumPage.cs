using Engine.Ui;
using Game.Account.Collections;
using Game.Metagame.Collections;
using Game.Platform.Preferences;
using Protos;

namespace Game.Screens.Collections;

/// <summary>Two facing pages of the album: those about the whole album, or a chapter.</summary>
/// <param name="Number">The number of the chapter, from 1; 0 for the pages about the whole album.</param>
public sealed partial record AlbumPage(int Number)
{
    private const int SetsOnLeft = 1, SetsOnRight = 2;

    [Dependency] private static partial MetagameCollectionsCache Cache { get; }

    [Bind] public bool IsChapter => Number > 0;
    [Bind] public bool IsCover => Number == 0;
    [Bind] public string AlbumTitle => Album is { } album ? LiveopsCollectionsLocalizer.LocalizeAlbumTitle(album) : "";
    [Bind] public string AlbumDescription => Album is { } album ? LiveopsCollectionsLocalizer.LocalizeAlbumDescription(album) : "";
    [Bind] public string PhotoLabel => Album is { } album ? LiveopsCollectionsLocalizer.LocalizeAlbumPhotoLabel(album) : "";

    /// <summary>The picture of the set with the most cards.</summary>
    [Bind] public AlbumSet? Photo => IsCover ? Enumerable.Range(1, Album?.Chapters.Count ?? 0).SelectMany(static number => new AlbumPage(number).Sets).MaxBy(static set => set.Cards.Count(static card => card.IsStuck)) : null;

    /// <summary>All chapters, for the list on the first page.</summary>
    [Bind] public IReadOnlyList<ChapterSummary> Chapters => IsCover ? field ??= [.. Enumerable.Range(1, Album?.Chapters.Count ?? 0).Select(static number => new ChapterSummary(number))] : [];

    [Bind] public ChapterSummary Summary => field ??= new ChapterSummary(Number);
    [Bind] public IReadOnlyList<AlbumSet> Left => field ??= [.. Sets.Take(SetsOnLeft)];
    [Bind] public IReadOnlyList<AlbumSet> Right => field ??= [.. Sets.Skip(SetsOnLeft).Take(SetsOnRight)];

    public IEnumerable<AlbumSet> Sets => Enumerable.Range(0, Album?.GetChapter(Number)?.Sets.Count ?? 0).Select(place => new AlbumSet(Number, place));

    private static Album? Album => Cache.ActivePlayerAlbum;
}

/// <summary>The player's progress in a chapter, and the reward for completing it.</summary>
/// <param name="Number">Counted from 1.</param>
public sealed partial record ChapterSummary(int Number)
{
    [Dependency] private static partial MetagameCollectionsCache Cache { get; }

    [Bind] public string Title => Chapter is { } chapter ? LiveopsCollectionsLocalizer.LocalizeChapterTitle(chapter) : "";
    [Bind] public string Name => Chapter is { } chapter ? LiveopsCollectionsLocalizer.LocalizeChapterName(Cache.ActivePlayerAlbum!, chapter) : "";
    [Bind] public Reward? Reward => Chapter?.Achievement?.Reward;
    [Bind] public bool IsPaid => Chapter?.Achievement is { Claimed: true };
    [Bind] public bool IsComplete => Progress.IsComplete;
    [Bind] public int Owned => Progress.TotalOfStuckCards;
    [Bind] public int Total => Progress.TotalOfCards;

    private Chapter? Chapter => Cache.ActivePlayerAlbum?.GetChapter(Number);
    private CollectionsProgressData Progress => Chapter?.GetProgress() ?? default;
}

/// <summary>A bookmark that leads to two pages of the album.</summary>
public sealed partial record AlbumMark(AlbumPage Page)
{
    private readonly Observable<bool> _isOpen = new();

    [Dependency] private static partial MetagameCollectionsCache Cache { get; }

    /// <summary>The number on the bookmark; empty for a complete chapter.</summary>
    [Bind] public string Number => Page.IsChapter && !IsComplete ? $"{Page.Number}" : "";

    [Bind] public bool IsCover => Page.IsCover;
    [Bind] public bool IsComplete => Page.IsChapter && Page.Summary.IsComplete;
    [Bind] public bool IsFull => IsComplete && !IsOpen;
    [Bind] public bool IsPlain => !IsComplete && !IsOpen;

    [Bind]
    public bool IsOpen
    {
        get => _isOpen.Value;
        set => _isOpen.Value = value;
    }

    /// <summary>The number of new cards that the player has not seen, or 1 for an unclaimed reward.</summary>
    [Bind]
    public int News => !Page.IsChapter || IsOpen ? 0
        : PlayerPreferences.GetCollectionAlbumNews().GetValueOrDefault(Page.Number) is > 0 and var cards ? cards
        : Cache.ActivePlayerAlbum?.GetChapter(Page.Number)?.Achievement is { } achievement && achievement.CanBeClaimed() ? 1 : 0;
}
