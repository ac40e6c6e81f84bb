using Game.Account.Tutorials;
using Game.Metagame;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Makes the shop ready while the player looks at home, so that it opens at once.</summary>
[InMenus]
internal sealed partial class ShopPreparation : IDisposable
{
    /// <summary>By then everything at home stands where it belongs.</summary>
    private const double Quiet = 2;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Menus Menus { get; }

    private bool _isOver;

    public ShopPreparation() => Prepare().Forget();

    public void Dispose() => _isOver = true;

    private async Task Prepare()
    {
        await GameTask.Delay(Quiet, Clock.Unscaled);
        if (!_isOver && Menus.IsAtHome && Caches.PlayerCache.TutorialStep == MetagameTutorialStepType.Complete)
            Menus.Prepare<ShopViewController>();
    }
}
