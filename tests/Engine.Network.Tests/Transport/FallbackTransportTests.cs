/*
 * Checks how FallbackTransport chooses between protocols: a client goes on to the next endpoint
 * when one fails, and a server has all its protocols or none. Tests of real connections use
 * sockets on this machine, while those of failing attempts use ScriptedTransport and a list of
 * endpoints. TransportPair collects what both ends report as texts in Heard, which the tests
 * compare.
 */
using System.Net;
using System.Net.Sockets;

namespace Engine.Network.Tests.Transport;

public class FallbackTransportTests
{
    [Fact]
    public void Where_UDP_is_blocked_the_client_arrives_over_TCP()
    {
        var client = new FallbackTransport();
        using var pair = new TransportPair(new FallbackTransport((ConnectionProtocol.TCP, new TcpTransport())), client);
        List<string> announced = [];
        client.OnAnnounced += step => announced.Add($"{step.Name} {step.Endpoint.Protocol}");
        pair.Connect();

        Assert.Equal(
            ["ConnectingInCurrentAvailablePort UDP", "FallbackConnection TCP", "ConnectingInCurrentAvailablePort TCP"],
            announced);
        Assert.Equal(ConnectionProtocol.TCP, client.CurrentProtocol);
        Assert.Equal(ConnectionProtocol.TCP, FallbackTransport.ToTransportId(pair.ConnectionId));
        // Sorted, because either end may hear of the connection first. The failed attempt over UDP
        // must not show up as an error.
        Assert.Equal(["client: connected", "server: connected"], pair.Heard.Order());
    }

    [Fact]
    public void A_server_that_cannot_have_all_protocols_keeps_none()
    {
        var port = FreePort.Find();
        using var occupant = new Socket(SocketType.Stream, ProtocolType.Tcp);
        // Only TCP is taken. UDP is still free on this port, so the server has to give it up again
        // when TCP fails.
        occupant.Bind(new IPEndPoint(IPAddress.IPv6Any, port));
        occupant.Listen();

        using var server = new FallbackTransport();
        Assert.False(server.ServerStart(200, port));
        Assert.False(server.ServerActive);

        // The UDP thread of the failed server may keep the port for a moment.
        using var udp = new UdpTransport();
        Assert.True(SpinWait.SpinUntil(() => udp.ServerStart(200, port), TimeSpan.FromSeconds(30)));
    }

    [Fact]
    public void An_attempt_that_fails_in_several_ways_counts_once()
    {
        var udp = new ScriptedTransport();
        var client = new FallbackTransport((ConnectionProtocol.UDP, udp));
        using var pair = new TransportPair(new ScriptedTransport(), client);
        // Port 2 needs TCP, for which this client has no transport, so it is skipped and three
        // attempts remain.
        client.ClientConnect(
            "host", [new(ConnectionProtocol.UDP, 1), new(ConnectionProtocol.TCP, 2), new(ConnectionProtocol.UDP, 3), new(ConnectionProtocol.UDP, 4)]);

        for (var attempt = 0; attempt < 3; attempt++)
        {
            // Raises two errors and a disconnection for one attempt. If each counted, the first
            // round would already use up ports 3 and 4. The polls let the client move on before
            // the next failure.
            udp.Fail();
            pair.Poll();
            pair.Poll();
        }

        Assert.Equal([1, 3, 4], udp.PortsTried);
        Assert.Equal(["client: error"], pair.Heard);
    }

    [Fact]
    public void Endpoints_without_a_transport_end_in_one_error()
    {
        using var pair = new TransportPair(new ScriptedTransport(), new FallbackTransport((ConnectionProtocol.UDP, new ScriptedTransport())));
        // Neither endpoint matches the only transport, which is for UDP, so no attempt can start.
        // The second poll shows that the error is not repeated.
        pair.Client.ClientConnect("host", [new(ConnectionProtocol.NONE, 1), new(ConnectionProtocol.TCP, 2)]);
        pair.Poll();
        pair.Poll();
        Assert.Equal(["client: error"], pair.Heard);
    }

    [Fact]
    public void All_protocols_share_one_limit_of_connections()
    {
        var port = FreePort.Find();
        using var pair = new TransportPair(new FallbackTransport(), new UdpTransport());
        using var second = new TcpTransport();
        var isSecondGone = false;
        second.OnClientDisconnected += () => isSecondGone = true;
        // The limit of one is used up by the UDP client, so the TCP client must be turned away
        // although it is the first on its protocol.
        pair.Server.ServerStart(1, port);
        pair.Client.ClientConnect("localhost", port);
        pair.WaitFor("server: connected");

        second.ClientConnect("localhost", port);
        pair.WaitUntil(
            () =>
            {
                // The second client is not part of the pair, so it has to be polled here.
                second.Poll();
                return isSecondGone;
            },
            "the second client's end");
        // The server must neither announce the second client nor drop the first.
        Assert.Single(pair.Heard, "server: connected");
        Assert.DoesNotContain("server: disconnected", pair.Heard);
    }
}
