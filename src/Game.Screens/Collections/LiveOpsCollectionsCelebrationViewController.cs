/*
 * Presents one milestone, which must be handed over through Take before the bound values are read.
 * Its type chooses between the whole album and a single chapter, and title, reward and pictures
 * all follow that choice. Title and reward are worked out on each read, while the list of sets is
 * built once and then kept.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Collections;
using Game.Metagame.Collections;
using Game.Platform.Sound;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Collections;

/// <summary>Celebrates a completed chapter or album, before its reward is given.</summary>
[Screen]
public sealed partial class LiveOpsCollectionsCelebrationViewController : CelebrationController<LiveOpsCollectionsCelebrationView>, IAbout<AlbumMilestone>
{
    private AlbumMilestone _model = null!;

    [Dependency] private partial MetagameCollectionsCache Cache { get; }

    [Bind] public string Title => IsAlbum ? Localize("collections_completed_album_celebration_subtitle") : LiveopsCollectionsLocalizer.LocalizeChapterCeremonySubtitle(_model.Index);
    /// <summary>
    /// The chapter is found by its Index, not by its position in the list. If the album or the
    /// chapter is missing, the reward is null.
    /// </summary>
    [Bind] public Reward? Reward => (IsAlbum ? Album?.Achievement : Album?.Chapters.FirstOrDefault(chapter => chapter.Index == _model.Index)?.Achievement)?.Reward;

    /// <summary>The sets whose pictures are shown.</summary>
    [Bind]
    public IReadOnlyList<AlbumSet> Sets => field ??=
    [
        .. Enumerable.Range(1, Album?.Chapters.Count ?? 0).Where(number => IsAlbum || Album!.GetChapter(number)!.Index == _model.Index).SelectMany(static number => new AlbumPage(number).Sets),
    ];

    [Bind] public bool IsAlbum => _model.Type == MilestoneType.Album;

    protected override float Seconds => 9;
    protected override float SecondsToWatch => 0.9f;
    protected override SoundType Sound => SoundType.ChestOpenExplosionRattle;

    private Album? Album => Cache.ActivePlayerAlbum;

    Type IAbout.ModelType => typeof(AlbumMilestone);
    void IAbout.Take(object model) => _model = (AlbumMilestone)model;

    [Sample] private static void Sample(PlayerAccount account) => CollectionSamples.Furnish(account);
    /// <summary>
    /// Matches the furnished album, which has id 1 and a complete chapter 1.
    /// </summary>
    [Sample] private static AlbumMilestone Sample() => new(1, MilestoneType.Chapter, 1);
}
