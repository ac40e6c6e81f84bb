namespace Engine.Network.Tests.Transport;

/// <summary>A UDP server must withstand anyone who can reach its port.</summary>
public sealed class UdpStrangerTests : IDisposable
{
    private readonly TransportPair _pair = new(new UdpTransport(), new UdpTransport());
    private readonly ushort _port = FreePort.Find();

    public UdpStrangerTests() => Assert.True(_pair.Server.ServerStart(200, _port));

    public void Dispose() => _pair.Dispose();

    [Fact]
    public void Whoever_cannot_read_at_his_address_gets_no_connection_and_less_than_he_sends()
    {
        using var stranger = new Stranger(_port);
        for (var attempt = 0; attempt < 10; attempt++)
            Assert.True(stranger.Knock() > stranger.Await().Length * 3);

        stranger.SendReliable(1);
        Assert.Empty(stranger.Receive());
        _pair.Poll();
        Assert.Empty(_pair.Heard);

        stranger.Connect();
        _pair.WaitFor("server: connected");
    }

    [Fact]
    public void What_a_stranger_forges_neither_ends_a_connection_nor_is_heard()
    {
        using var router = new Router(_port);
        _pair.Client.ClientConnect("127.0.0.1", router.Port);
        _pair.WaitFor("client: connected");
        _pair.WaitFor("server: connected");
        var later = DateTime.UtcNow.AddSeconds(1).Ticks;
        byte[][] forged =
        [
            Stranger.Request(later),
            [.. Stranger.Request(later), .. new byte[8]],
            Stranger.PeerNotFound,
            [.. Stranger.PeerNotFound, .. new byte[4]],
            [Stranger.Unreliable, 1, 7],
            [Stranger.Unreliable, 1, 7, .. new byte[4]],
        ];
        foreach (var packet in forged)
        {
            router.ForgeFromClient(packet);
            router.ForgeFromServer(packet);
        }

        _pair.Heard.Clear();
        _pair.Client.ClientSend(0, [1]);
        _pair.WaitFor("server: 0 1");
        _pair.Server.ServerSend(_pair.ConnectionId, 0, [1]);
        _pair.WaitFor("client: 0 1");
        Assert.Equal(["server: 0 1", "client: 0 1"], _pair.Heard);
    }

    [Fact]
    public void A_client_whose_address_changes_again_and_again_plays_on()
    {
        using var router = new Router(_port);
        _pair.Client.ClientConnect("127.0.0.1", router.Port);
        _pair.WaitFor("client: connected");
        _pair.WaitFor("server: connected");
        for (var change = 0; change < 3; change++)
        {
            _pair.Heard.Clear();
            router.Renumber();
            _pair.Client.ClientSend(0, [1]);
            _pair.Server.ServerSend(_pair.ConnectionId, 2, [2, 3]);
            _pair.WaitFor("server: 0 1");
            _pair.WaitFor("client: 2 2");
            Assert.Equal(2, _pair.Heard.Count);
        }
    }

    /// <summary>An attacker can guess a connection's time and number, but not the seal, which the server sends only to the player's address.</summary>
    [Fact]
    public void Nobody_takes_over_a_connection_without_the_seal_of_its_address()
    {
        using var player = new Stranger(_port);
        player.Connect();
        _pair.WaitFor("server: connected");
        using var thief = new Stranger(_port);
        thief.Knock();
        thief.Learn();

        thief.Claim(player, knowsSeal: false);
        Assert.Equal(Stranger.PeerNotFound, thief.Await()[..2]);
        thief.SendReliable(1);
        player.SendReliable(2, 3);
        _pair.WaitFor("server: 0 2");
        Assert.Equal(["server: connected", "server: 0 2"], _pair.Heard);

        thief.Claim(player, knowsSeal: true);
        thief.SendReliable(3, 4, 5);
        _pair.WaitFor("server: 0 3");
    }

    [Fact]
    public void Whoever_acknowledges_nothing_is_sent_next_to_nothing()
    {
        using var stranger = new Stranger(_port);
        stranger.Connect();
        _pair.WaitFor("server: connected");
        Assert.True(_pair.Server.ServerSend(_pair.ConnectionId, 0, new byte[200_000]));
        for (var i = 0; i < 1000; i++)
            _pair.Server.ServerSend(_pair.ConnectionId, 1, new byte[1000]);

        var received = 0;
        while (stranger.Receive() is { Length: > 0 } packet)
            received += packet.Length;

        Assert.InRange(received, 1, 5000);
    }

    [Fact]
    public void Unfinished_messages_are_not_kept_beyond_one_of_16_KB()
    {
        using var stranger = new Stranger(_port);
        stranger.Connect();
        _pair.WaitFor("server: connected");

        // The network library would store these fragments, and join them if it could.
        stranger.SendPiece(message: 1, index: 0, count: 2);
        stranger.SendPiece(message: 1, index: 1, count: 2);

        // A message in the game's own fragments, which announces more bytes than a message may have.
        var first = new byte[UdpSettings.FullPacket];
        BitConverter.TryWriteBytes(first, first.Length + TransportLimits.MessageToServer);
        stranger.SendReliable(first);
        for (var left = TransportLimits.MessageToServer + 4; left > 0; left -= 1000)
            stranger.SendReliable(new byte[Math.Min(left, 1000)]);

        stranger.SendReliable(1);
        _pair.WaitFor("server: 0 1");
        Assert.Equal(["server: connected", "server: 0 1"], _pair.Heard);
    }

    [Fact]
    public void Nobody_connects_more_than_a_hundred_times_a_second_for_long()
    {
        var limit = new ArrivalLimit();
        Assert.Equal(200, Enumerable.Range(0, 1000).Count(_ => limit.Allows("1.1.1.1", now: 0)));
        Assert.True(limit.Allows("2.2.2.2", now: 0));
        Assert.False(limit.Allows("::ffff:1.1.1.1", now: 5));
        Assert.Equal(100, Enumerable.Range(0, 1001).Count(millisecond => limit.Allows("1.1.1.1", millisecond)));
    }

    [Fact]
    public void Sending_stops_after_two_seconds_without_an_answer_and_goes_on_with_the_next()
    {
        var hearing = new PeerHearing(now: 0);
        hearing.Note(UdpAnswer.Acknowledgement, now: 100);
        Assert.True(hearing.Allows(1000, now: 2000));
        Assert.False(hearing.Allows(1000, now: 2200));
        Assert.True(hearing.Allows(size: 7, now: 2200));
        hearing.Note(UdpAnswer.Pong, now: 5000);
        Assert.True(hearing.Allows(1000, now: 5000));

        // A peer that answers pings but acknowledges no data gets little more.
        while (hearing.Allows(1000, now: 5000))
        {
        }

        hearing.Note(UdpAnswer.Pong, now: 5500);
        Assert.InRange(Enumerable.Range(0, 100).Count(_ => hearing.Allows(1000, now: 5500)), 1, 5);
    }
}
