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
        See("25");

        var caches = Runtime.Get<MetagameCacheCollection>();
        var login = new MetagameLoaderClient(Runtime.Get<Player>()).Reload(caches);
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                Frames(1, seconds: 0);
                return login.IsCompleted;
            },
            TimeSpan.FromSeconds(60)));
        Assert.Equal(25, caches.PlayerCache.Gems);
        Assert.Equal("chest_1", Assert.Single(caches.ChestCache.ShopChests).Type);
    }
}
