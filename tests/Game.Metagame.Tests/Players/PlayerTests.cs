using Game.Metagame.Players;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Tests.Players;

/// <summary>Several people use one machine.</summary>
public sealed class PlayerTests : RuntimeTest
{
    [Fact]
    public void What_a_guest_has_reached_waits_for_the_first_who_has_nothing()
    {
        var player = new Player("home");
        player.Save("guest's", "");
        Assert.Equal("ann's", Admit("ann", "ann's"));
        Assert.Equal("guest's", Admit("bob"));
        Assert.Equal("ann's", Admit("ann"));
        Assert.Equal("", Admit("cid"));

        string Admit(string userId, string account = "")
        {
            player.Admit(userId, new ChinaLoginAnswer { AccessToken = account });
            return player.AccessToken;
        }
    }
}
