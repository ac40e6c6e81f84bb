using System.Diagnostics;

namespace Engine.Network.Tests.Transport;

/// <summary>Rules that all transports have to follow.</summary>
public class TransportTests
{
    public static TheoryData<string> All => ["UDP", "TCP", "fallback", "simulated"];

    private static TransportPair Create(string kind, Func<double>? clock = null)
    {
        var network = new SimulatedNetwork(
            clock ?? (static () => Now), seed: 1, new NetworkConditions { Delay = 0.01 });
        return new TransportPair(Make(), Make());

        ITransport Make() => kind switch
        {
            "UDP" => new UdpTransport(),
            "TCP" => new TcpTransport(),
            "fallback" => new FallbackTransport(),
            _ => network.CreateTransport(),
        };
    }

    private static double Now => Stopwatch.GetElapsedTime(0).TotalSeconds;

    private static byte[] Message(int size) => [.. Enumerable.Range(size, size).Select(value => (byte)value)];

    [Theory]
    [MemberData(nameof(All))]
    public void Messages_of_every_size_arrive_on_every_channel_both_ways(string kind)
    {
        using var pair = Create(kind);
        pair.Connect();
        for (var channelId = 0; channelId < NetworkChannels.Count; channelId++)
        {
            var largest = pair.Server.GetMaxPacketSize(channelId);
            foreach (var size in (int[])[1, UdpSettings.FullPacket - 40, UdpSettings.FullPacket - 1, UdpSettings.FullPacket, UdpSettings.FullPacket + 1, 3000, TransportLimits.MessageToServer, largest])
            {
                Assert.True(pair.Server.ServerSend(pair.ConnectionId, channelId, Message(size)));
                pair.WaitFor($"client: {channelId} {size}");
                if (size > TransportLimits.MessageToServer)
                    continue;

                Assert.True(pair.Client.ClientSend(channelId, Message(size)));
                pair.WaitFor($"server: {channelId} {size}");
            }

            Assert.False(pair.Client.ClientSend(channelId, new byte[TransportLimits.MessageToServer + 1]));
            Assert.False(pair.Server.ServerSend(pair.ConnectionId, channelId, new byte[largest + 1]));
            Assert.False(pair.Server.ServerSend(pair.ConnectionId, channelId, []));
        }

        Assert.DoesNotContain(pair.Heard, line => line.EndsWith("damaged"));
    }

    /// <summary>Tests play matches on the simulated network, so it must not deliver in a better order than the network that players use.</summary>
    [Theory]
    [InlineData("UDP")]
    [InlineData("simulated")]
    public void Of_the_messages_of_a_frame_the_reliable_ones_arrive_first(string kind)
    {
        double? frame = null;
        using var pair = Create(kind, () => frame ?? Now);
        pair.Connect();
        frame = Now;
        foreach (var (channelId, size) in ((int, int)[])[(1, 1), (2, 2), (0, 3), (3, 4), (2, 5)])
            pair.Server.ServerSend(pair.ConnectionId, channelId, Message(size));

        pair.Server.Flush();
        frame = null;
        pair.WaitFor("client: 3 4");
        Assert.Equal(["client: 2 2", "client: 2 5", "client: 0 3", "client: 1 1", "client: 3 4"], pair.Heard.TakeLast(5));
    }

    [Theory]
    [MemberData(nameof(All))]
    public void A_client_that_is_sent_away_hears_the_last_words_first(string kind)
    {
        using var pair = Create(kind);
        pair.Connect();
        pair.Server.ServerSend(pair.ConnectionId, 2, Message(100_000));
        pair.Server.ServerSend(pair.ConnectionId, 0, Message(5));
        Assert.True(pair.Server.ServerDisconnect(pair.ConnectionId));
        pair.WaitFor("client: disconnected");
        pair.WaitFor("server: disconnected");

        Assert.Contains("client: 2 100000", pair.Heard);
        Assert.Contains("client: 0 5", pair.Heard);
        Assert.False(pair.Client.ClientConnected);
        Assert.False(pair.Client.ClientSend(0, Message(1)));
        Assert.False(pair.Server.ServerSend(pair.ConnectionId, 0, Message(1)));
        Assert.False(pair.Server.ServerDisconnect(pair.ConnectionId));
    }

    [Theory]
    [MemberData(nameof(All))]
    public void A_graceful_stop_delivers_what_was_sent(string kind)
    {
        using var pair = Create(kind);
        pair.Connect();
        pair.Server.ServerSend(pair.ConnectionId, 0, Message(100_000));
        pair.Server.ServerStop();
        Assert.False(pair.Server.ServerActive);
        pair.WaitFor("client: disconnected");
        Assert.Contains("client: 0 100000", pair.Heard);
        Assert.DoesNotContain("server: disconnected", pair.Heard);
    }

    [Theory]
    [MemberData(nameof(All))]
    public void A_client_can_leave_and_return(string kind)
    {
        using var pair = Create(kind);
        pair.Connect();
        var firstId = pair.ConnectionId;
        pair.Client.ClientDisconnect();
        pair.WaitFor("server: disconnected");
        Assert.DoesNotContain("client: disconnected", pair.Heard);

        pair.Server.ServerStop(graceful: false);
        pair.Heard.Clear();
        pair.Connect();
        Assert.NotEqual(firstId, pair.ConnectionId);
    }

    [Theory]
    [MemberData(nameof(All))]
    public void A_full_server_turns_clients_away(string kind)
    {
        using var pair = Create(kind);
        pair.StartConnecting(maxConnections: 0);
        pair.WaitFor("client: error");
        Assert.Equal(["client: error"], pair.Heard);
        Assert.False(pair.Client.ClientConnected);
    }

    [Fact]
    public void Long_messages_get_through_tunnels_inside_tunnels()
    {
        using var pair = Create("UDP");
        var port = FreePort.Find();
        using var router = new Router(port, mtu: 1200);
        Assert.True(pair.Server.ServerStart(200, port));
        pair.Client.ClientConnect("127.0.0.1", router.Port);
        pair.WaitFor("client: connected");
        pair.WaitFor("server: connected");
        for (var channelId = 0; channelId < 2; channelId++)
        {
            Assert.True(pair.Server.ServerSend(pair.ConnectionId, channelId, Message(10_000)));
            Assert.True(pair.Client.ClientSend(channelId, Message(TransportLimits.MessageToServer)));
            pair.WaitFor($"client: {channelId} 10000");
            pair.WaitFor($"server: {channelId} {TransportLimits.MessageToServer}");
        }
    }

    /// <summary>The main loop stops for longer than any other timeout of the connection.</summary>
    [Theory(Explicit = true)]
    [InlineData("UDP", 12, true)]
    [InlineData("UDP", 12, false)]
    [InlineData("TCP", 12, true)]
    [InlineData("TCP", 12, false)]
    public void A_main_loop_that_loads_a_scene_loses_nothing(string kind, int seconds, bool isClient)
    {
        using var pair = Create(kind);
        pair.Connect();
        var start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start).TotalSeconds < seconds)
        {
            if (isClient)
                pair.Server.Poll();
            else
                pair.Client.Poll();

            Thread.Sleep(10);
        }

        Assert.True(pair.Server.ServerSend(pair.ConnectionId, 0, Message(5)));
        Assert.True(pair.Client.ClientSend(0, Message(6)));
        pair.WaitFor("client: 0 5");
        pair.WaitFor("server: 0 6");
        Assert.DoesNotContain(pair.Heard, line => line.EndsWith("disconnected"));
    }
}
