/*
 * Hands over the shop's view for preparation only once the tutorial is complete; before that, the
 * list of parts is empty.
 */
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.Shop;

/// <summary>Creates the shop ahead of time.</summary>
[InMenus]
internal sealed partial class ShopPreparation() : Preparation(quiet: 2)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    protected override IReadOnlyList<Action> Parts => Caches.PlayerCache.TutorialStep.IsComplete ? [Menus.Prepare<ShopViewController>] : [];
}
