using System.Net.Security;
using System.Net.Sockets;
using Game.Account.Connection;

namespace Benchmarks.Account;

/// <summary>Reaches a server on this machine, whoever it is.</summary>
internal static class PlayerConnection
{
    public static async Task<ClientConnection> Open(int port, IReadOnlyDictionary<string, string>? options = null)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        ConnectionSockets.Prepare(socket);
        await socket.ConnectAsync("127.0.0.1", port);
        var stream = new SslStream(new NetworkStream(socket, ownsSocket: true), false, static (_, _, _, _) => true);
        await stream.AuthenticateAsClientAsync("localhost");
        return await ClientConnection.Open(stream, options);
    }
}
