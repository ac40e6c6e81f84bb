/*
 * Supplies the base class with one load action per album template, or with none while collections
 * are not open to the account.
 */
using Game.Account.Collections;
using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.Collections;

/// <summary>Creates the album in advance, and those of its parts that packs use.</summary>
[InMenus]
internal sealed partial class AlbumPreparation() : Preparation(quiet: 6)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>
    /// Building the list loads nothing, as each action loads its single template when invoked; the
    /// account is checked again at each read.
    /// </summary>
    protected override IReadOnlyList<Action> Parts => CollectionRules.IsOpen(Caches.Account)
        ? [.. ((string[])["LiveOpsCollectionsCardView", "CollectionPictureView", "LiveOpsCollectionsPageView", "LiveOpsCollectionsPageView.right", "LiveOpsCollectionsView", "ChestCeremonyLiveOpsPackView"]).Select<string, Action>(template => () => Assets.Load<SceneObject>(template))]
        : [];
}
