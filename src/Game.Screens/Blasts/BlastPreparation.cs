using Game.Metagame;
using Game.Metagame.Blasts;
using Game.Screens.Navigation;

namespace Game.Screens.Blasts;

/// <summary>Creates the page of the shooting gallery in advance, while a blast runs.</summary>
[InMenus]
internal sealed partial class BlastPreparation() : Preparation(quiet: 7)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    protected override IReadOnlyList<Action> Parts => Caches.BlastCache.HasActiveBlast ? [() => Assets.Load<DuckView>(), Menus.Prepare<BlastViewController>] : [];

    protected override IReadOnlyList<string> Templates => Caches.BlastCache.HasActiveBlast ? ["BlastView", "DuckView"] : [];
}
