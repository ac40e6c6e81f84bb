using Game.Match.Network;
using Game.Match.Tests.Inventory;

namespace Game.Match.Tests.Network;

public sealed class PlayerLatencyTests
{
    /// <summary>Hits are judged by it, so that nobody can claim to play from another planet.</summary>
    [Fact]
    public void A_player_is_believed_a_second_of_delay()
    {
        using var world = new FighterWorld();
        world.OnOwner(static fighter => fighter.GetComponent<PlayerLatencyController>()!.CmdRefreshLatency(3, 255));
        world.Match.Ticks(3);
        var latency = world.Fighter.GetComponent<PlayerLatencyController>()!;
        Assert.Equal((3, 20), (latency.LerpTicks, latency.TicksLatency));
    }
}
