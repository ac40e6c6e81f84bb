using Game.Account.Tutorials;
using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.Characters;

/// <summary>Creates the ring of animals in advance, and the texts about the animal that is in front at first.</summary>
[InMenus]
internal sealed partial class AnimalsPreparation() : Preparation(quiet: 3)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    protected override IReadOnlyList<Action> Parts
    {
        get
        {
            var own = new ShownCharacter(Caches.InventoryCache.SelectedCharId);
            return Caches.PlayerCache.TutorialStep.IsComplete
                ? [Menus.Prepare<SelectionMenuController>, () => Assets.Load<CharStateView>(), () => _ = own.Health, own.Study]
                : [];
        }
    }
}
