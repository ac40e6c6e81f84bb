using System.Net;
using System.Net.Sockets;

namespace Engine.Network.Tests.Transport;

public class TcpStrangerTests
{
    private const string Hello = "04070000" + "6D617463682D31";

    [Theory]
    [InlineData("47455420", "")]
    [InlineData("0401000078", "")]
    [InlineData("0001000001", "")]
    [InlineData(Hello + "0001000001" + "00FFFFFF", "server: connected; server: 0 1; server: disconnected")]
    [InlineData(Hello + "0400000000010000", "server: connected; server: disconnected")]
    public void Whoever_does_not_keep_to_the_protocol_is_cut_off(string bytes, string heard)
    {
        using var pair = new TransportPair(new TcpTransport(), new TcpTransport());
        var port = FreePort.Find();
        Assert.True(pair.Server.ServerStart(200, port));

        using var stranger = new TcpClient();
        stranger.Connect(IPAddress.Loopback, port);
        stranger.Client.Send(Convert.FromHexString(bytes));
        stranger.Client.Shutdown(SocketShutdown.Send);
        pair.WaitUntil(() => IsClosed(stranger.Client), "the server's end");
        pair.Poll();
        Assert.Equal(heard, string.Join("; ", pair.Heard));
    }

    private static bool IsClosed(Socket socket)
    {
        if (!socket.Poll(0, SelectMode.SelectRead))
            return false;

        var count = socket.Receive(new byte[64], SocketFlags.None, out var error);
        return count == 0 || error != SocketError.Success;
    }
}
