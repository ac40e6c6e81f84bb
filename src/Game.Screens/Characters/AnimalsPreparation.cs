using Game.Account.Tutorials;
using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.Characters;

/// <summary>Makes the ring of animals ready while the player looks at home, piece by piece, so that it opens at once.</summary>
[InMenus]
internal sealed partial class AnimalsPreparation : IDisposable
{
    /// <summary>The shop has made itself ready by then.</summary>
    private const double Quiet = 3;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial Menus Menus { get; }

    private bool _isOver;

    public AnimalsPreparation() => Prepare().Forget();

    public void Dispose() => _isOver = true;

    private async Task Prepare()
    {
        await GameTask.Delay(Quiet, Clock.Unscaled);
        if (_isOver)
            return;

        var own = new ShownCharacter(Caches.InventoryCache.SelectedCharId);
        foreach (var part in (Action[])[Menus.Prepare<SelectionMenuController>, () => Assets.Load<CharStateView>(), () => _ = own.Health, () => _ = (own.Damage, own.Speed, own.Skills, own.Weapons)])
        {
            if (_isOver || !Menus.IsAtHome || !Caches.PlayerCache.TutorialStep.IsComplete)
                return;

            part();
            await GameTask.NextFrame();
        }
    }
}
