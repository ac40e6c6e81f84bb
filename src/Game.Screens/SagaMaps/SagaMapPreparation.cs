/*
 * Offers two loading steps, the level button's asset and then the map's screen, or none while the
 * cached saga map is expired.
 */
using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.SagaMaps;

/// <summary>Loads the saga map ahead, for players who have one.</summary>
[InMenus]
internal sealed partial class SagaMapPreparation() : Preparation(quiet: 6)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    protected override IReadOnlyList<Action> Parts => Caches.SagaMapCache.IsExpired ? [] : [() => Assets.Load<SagaMapLevelView>(), Menus.Prepare<SagaMapViewController>];
}
