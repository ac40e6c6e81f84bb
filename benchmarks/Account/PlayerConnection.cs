using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Game.Account.Clans;
using Game.Account.Connection;

namespace Benchmarks.Account;

/// <summary>Opens connections to a server on this machine, without a check of its certificate.</summary>
internal static class PlayerConnection
{
    /// <param name="from">The local address of the player.</param>
    public static async Task<ClientConnection> Open(int port, IReadOnlyDictionary<string, string>? options = null, string from = "127.0.0.1") =>
        await ClientConnection.Open(await Dial(port, from), options);

    /// <summary>Logs a player in to the chat, where the connection may then stay silent as long as the protocol allows.</summary>
    public static async Task<Stream> OpenChat(int port, string from, string playerId, string token)
    {
        const byte HasNameAndPassword = 0xC0;
        var stream = await Dial(port, from);
        byte[] introduction =
        [
            .. MqttPacket.Encode("MQIsdp"), 3, HasNameAndPassword, .. MqttPacket.Encode(ushort.MaxValue),
            .. MqttPacket.Encode("x"), .. MqttPacket.Encode(ChatAddress.OfPlayer(playerId)), .. MqttPacket.Encode(token),
        ];
        await stream.WriteAsync(new MqttPacket(MqttPacketType.Connect, introduction).Write());
        await MqttPacket.Read(stream, CancellationToken.None);
        return stream;
    }

    /// <param name="mostUnread">The size of the receive buffer in bytes; 0 for the default.</param>
    public static async Task<Stream> Dial(int port, string from, int mostUnread = 0)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        ConnectionSockets.Prepare(socket);
        if (mostUnread > 0)
            socket.ReceiveBufferSize = mostUnread;

        socket.Bind(new IPEndPoint(IPAddress.Parse(from), 0));
        await socket.ConnectAsync(IPAddress.Loopback, port);
        var stream = new SslStream(new NetworkStream(socket, ownsSocket: true), false, static (_, _, _, _) => true);
        await stream.AuthenticateAsClientAsync("localhost");
        return stream;
    }
}
