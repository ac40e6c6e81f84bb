using Game.Account.Collections;
using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.Collections;

/// <summary>Makes the album ready, and what packs need that come from it.</summary>
[InMenus]
internal sealed partial class AlbumPreparation() : Preparation(quiet: 6)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    protected override IReadOnlyList<Action> Parts => CollectionRules.IsOpen(Caches.Account)
        ? [.. ((string[])["LiveOpsCollectionsCardView", "CollectionPictureView", "LiveOpsCollectionsPageView", "LiveOpsCollectionsPageView.right", "LiveOpsCollectionsView", "ChestCeremonyLiveOpsPackView"]).Select<string, Action>(template => () => Assets.Load<SceneObject>(template))]
        : [];
}
