using Engine.Ui;
using Game.Account;
using Game.Account.Events;
using Game.Metagame.Players;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Tests.Navigation;

public sealed partial class SampleScreensTests : ScreenTest
{
    [Fact]
    public void Screens_bring_a_player_along_unless_a_test_has_one()
    {
        Assert.Equal(100, Open<Purse>().Gold);
        Account.Wallet.EarnGold(5);
        Assert.Equal(105, Open<Purse>(Account).Gold);
        Assert.Equal(100, Open<Purse>().Gold);
    }

    [Fact]
    public void A_test_speaks_for_the_server()
    {
        Open<Purse>();
        Hear(IEvents.Received, new DataEvents { Events = { new Event { Id = "otters" } } });
        Assert.Equal("otters", Account.Events.Data.Events.Single().Id);
    }

    [Fact]
    public void A_test_that_fails_names_what_nobody_has_answered()
    {
        Open<InboxViewController>();
        Tap("Take it");
        Assert.Contains("metagame.playerHandler.claimReward", Assert.ThrowsAny<Exception>(() => See("Thank you")).Message, StringComparison.Ordinal);
    }

    [Screen("PopupView")]
    internal sealed partial class Purse : PopupController<PopupView>
    {
        [Dependency] private partial MetagamePlayerCache Player { get; }
        [Bind] public int Gold => Player.Gold;

        [Sample] private static void Sample(PlayerAccount account) => account.Wallet.EarnGold(100);
    }
}
