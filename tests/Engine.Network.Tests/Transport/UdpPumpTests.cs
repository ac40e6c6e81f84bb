namespace Engine.Network.Tests.Transport;

public class UdpPumpTests
{
    [Fact]
    public void While_the_servers_loop_is_busy_messages_are_acknowledged_and_wait_for_it()
    {
        const byte acknowledgement = 3;
        using var pair = new TransportPair(new UdpTransport(), new UdpTransport());
        var port = FreePort.Find();
        Assert.True(pair.Server.ServerStart(1, port));
        using var stranger = new Stranger(port);
        stranger.Connect();
        pair.WaitFor("server: connected");
        pair.Server.Flush();

        stranger.SendReliable(1);
        while ((stranger.Await()[0] & 0x1F) != acknowledgement)
        {
            // Pings arrive in between.
        }

        Assert.Equal(["server: connected"], pair.Heard);
        pair.Server.Poll();
        Assert.Equal(["server: connected", "server: 0 1"], pair.Heard);
    }

    [Theory]
    [InlineData(new[] { 40, 64, 50 }, 52, 40)]
    [InlineData(new[] { 60, 60, 60 }, 60, 60)]
    [InlineData(new[] { 40, 40, 40 }, 900, 888)]
    [InlineData(new[] { 300, 300, 20, 20, 20, 20, 20, 20 }, 22, 20)]
    [InlineData(new int[0], 30, 30)]
    public void Round_trips_leave_out_what_pings_waited_for_the_servers_next_frame(int[] pings, int average, int expected)
    {
        var trips = new RoundTrips();
        Array.ForEach(pings, trips.Add);
        Assert.Equal(expected, trips.Correct(average));
    }
}
