/*
 * Checks that a connection is opened to whichever address answers, and that impossible hosts fail
 * with a SocketException. Both listeners are on loopback addresses, so no outside network is
 * needed. The repeated letter makes a name of 300 characters, longer than a host name can be.
 */
using System.Net;
using System.Net.Sockets;

namespace Engine.Tests.Web;

public sealed class HostConnectionTests
{
    [Fact]
    public async Task An_address_that_does_not_answer_does_not_stand_in_the_way_of_the_next()
    {
        var cancellation = TestContext.Current.CancellationToken;
        using var silent = Listen(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0), backlog: 0);
        // The system picks the port, and the second listener takes the same one on another
        // address, because Open gets a single port for all addresses.
        var port = ((IPEndPoint)silent.LocalEndPoint!).Port;

        // Once the socket's queue is full, the system does not answer further connections.
        using var waiting = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        // This connection is never accepted and must stay open until the end, as it is what keeps
        // the queue full.
        await waiting.ConnectAsync(silent.LocalEndPoint, cancellation);

        using var answering = Listen(new IPEndPoint(IPAddress.Parse("127.0.0.3"), port), backlog: 1);
        IPAddress[] addresses = [IPAddress.Parse("127.0.0.2"), IPAddress.Parse("127.0.0.3")];
        // The limit makes the test fail instead of hanging if Open waits for the silent address.
        using var found = await HostConnection.Open(addresses, port, static _ => { }, cancellation).WaitAsync(TimeSpan.FromSeconds(60), cancellation);
        Assert.Equal(answering.LocalEndPoint, found.RemoteEndPoint);
    }

    /// <summary>Host names come from players who type them, or from links.</summary>
    [Theory]
    [InlineData("0.0.0.0", 1)]
    [InlineData("::", 1)]
    [InlineData("x", 300)]
    public async Task What_is_no_host_cannot_be_reached(string host, int times) =>
        await Assert.ThrowsAnyAsync<SocketException>(() => HostConnection.Open(string.Concat(Enumerable.Repeat(host, times)), 1, static _ => { }, TestContext.Current.CancellationToken));

    private static Socket Listen(IPEndPoint address, int backlog)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(address);
        socket.Listen(backlog);
        return socket;
    }
}
