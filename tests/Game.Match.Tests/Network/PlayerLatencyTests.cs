/*
 * Checks the latency that a player reports to the server, through a whole match with a client:
 * what is kept of an exaggerated claim, and whether reports end with the connection.
 */
using Game.Match.Network;
using Game.Match.Tests.Inventory;

namespace Game.Match.Tests.Network;

public sealed class PlayerLatencyTests
{
    /// <summary>The server checks hits with this latency, so a client must not be able to claim any value.</summary>
    [Fact]
    public void A_player_is_believed_as_much_delay_as_hits_can_make_up_for()
    {
        using var world = new FighterWorld();
        // The owner claims 3 and 255. The first is kept as it is, the second is cut to 7.
        world.OnOwner(static fighter => fighter.GetComponent<PlayerLatencyController>()!.CmdRefreshLatency(3, 255));
        world.Match.Ticks(3);
        var latency = world.Fighter.GetComponent<PlayerLatencyController>()!;
        Assert.Equal((3, 7), (latency.LerpTicks, latency.TicksLatency));
    }

    [Fact]
    public void Nobody_reports_to_a_server_that_is_gone()
    {
        using var world = new FighterWorld();
        var player = world.Match.Clients[0];
        player.Run(() => player.NetworkClient.Disconnect());
        // Emptied after the disconnect, so that reports sent before it do not count.
        player.Log.Clear();
        world.Match.Ticks(50);
        Assert.DoesNotContain(player.Log, static entry => entry.Text.Contains(nameof(PlayerLatencyController.CmdRefreshLatency), StringComparison.Ordinal));
    }
}
