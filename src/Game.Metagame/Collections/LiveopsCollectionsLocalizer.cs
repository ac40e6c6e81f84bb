/*
 * Turns albums, chapters, sets and reward counts into displayed texts. Names from the data become
 * part of a text key, which goes through Find, while texts shared by all albums use fixed keys
 * passed straight to Localize. No state is kept, so each call looks its text up again.
 */
using Game.Platform.Texts;
using Protos;

namespace Game.Metagame.Collections;

/// <summary>The texts of albums, chapters and cards.</summary>
public static class LiveopsCollectionsLocalizer
{
    public static string LocalizeAlbumTitle(Album album) => Find($"liveops_collections_{album.Name}__title", TextProcessingMode.TitleCase);

    public static string LocalizeAlbumDescription(Album album) => Find($"liveops_collections_{album.Name}__description", TextProcessingMode.FirstUpperCase);

    public static string LocalizeAlbumPhotoLabel(Album album) => Find($"liveops_collections_{album.Name}__photo_label", TextProcessingMode.TitleCase);

    /// <summary>
    /// The index is padded to two digits, so chapter 3 ends in "03".
    /// </summary>
    public static string LocalizeChapterTitle(Chapter chapter) => $"{Localize("collections_chapter")} {chapter.Index:00}";

    /// <summary>The name of a chapter, which its sets have in common.</summary>
    public static string LocalizeChapterName(Album album, Chapter chapter) => Find($"liveops_collections_{album.Name}_{chapter.Name}__title");

    /// <summary>
    /// Album "Spring", chapter "Forest" and set "Birds" give the key
    /// "liveops_collections_spring_forest_birds__title".
    /// </summary>
    public static string LocalizeSetTitle(Album album, Chapter chapter, Set collectionsSet) => Find($"liveops_collections_{album.Name}_{chapter.Name}_{collectionsSet.Name}__title");

    public static string LocalizeSetLore(Album album, Chapter chapter, Set collectionsSet) => Find($"liveops_collections_{album.Name}_{chapter.Name}_{collectionsSet.Name}__lore");

    /// <summary>
    /// An amount of 0 also takes the singular text, and the number itself is not passed on.
    /// </summary>
    public static string LocalizePackRewardCeremonyTitle(int packsAmount) =>
        Localize(packsAmount > 1 ? "liveops_collections_new_pack_reward_plural" : "liveops_collections_new_pack_reward_singular", TextProcessingMode.TitleCase);

    /// <summary>
    /// Only the plural text receives the number as an argument.
    /// </summary>
    public static string LocalizeCardRewardCeremonyTitle(int cardsAmount) => cardsAmount > 1
        ? Localize("liveops_collections_new_amount_of_cards_reward", TextProcessingMode.TitleCase, cardsAmount)
        : Localize("liveops_collections_new_card_reward_singular", TextProcessingMode.TitleCase);

    /// <param name="chapter">From 1.</param>
    public static string LocalizeChapterCeremonySubtitle(int chapter) => Localize("collections_completed_chapter_celebration_subtitle", $"{chapter:00}");

    /// <summary>
    /// Every milestone type other than Chapter gets the album's message.
    /// </summary>
    public static string LocalizeFailedToCollectMilestoneRewardErrorMessage(MilestoneType milestone) =>
        Localize(milestone == MilestoneType.Chapter ? "collections_collect_chapter_reward_failed" : "collections_collect_album_reward_failed");

    /// <summary>
    /// Lowering is culture-invariant because under Turkish rules "I" would become a dotless "ı" and
    /// change the key.
    /// </summary>
    private static string Find(string key, TextProcessingMode mode = TextProcessingMode.None) => Localize(key.ToLowerInvariant(), mode);
}
