/*
 * Buys something through the account screen, then logs in again into the same caches, so that the
 * client's state after the purchase is compared with what the login loads.
 */
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Screens.Tests;
using Thicket.Views;

namespace Thicket.Tests;

public sealed class AccountViewTests : ScreenTest
{
    [Fact]
    public void What_a_new_player_buys_is_his_at_the_next_login()
    {
        Assert.True(AccountVisit.Show("Account"));
        Wait(1);
        Tap("15");
        SpinUntil(() => Top is LootController);

        var caches = Runtime.Get<MetagameCacheCollection>();
        // Read before the reload, as the login refills the caches that hold it.
        var gold = caches.PlayerCache.Gold;
        Assert.True(gold > 50);
        var login = new MetagameLoaderClient(Runtime.Get<Player>()).Reload(caches);
        SpinUntil(() => login.IsCompleted);
        Assert.Equal((gold, 25), (caches.PlayerCache.Gold, caches.PlayerCache.Gems));
        Assert.Empty(caches.ChestCache.ShopChests);
    }

    /// <summary>Runs frames until the condition is true. The server answers from other threads.</summary>
    private void SpinUntil(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            // Zero seconds let frames handle answers without advancing game time; only the real
            // limit of 60 seconds ends a vain wait.
            Frames(1, seconds: 0);
            return isSo();
        },
        TimeSpan.FromSeconds(60)));
}
