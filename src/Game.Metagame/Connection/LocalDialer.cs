using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Connects to the server in this process, whatever address is given.</summary>
/// <param name="accept">Receives the server's end of each new connection.</param>
/// <param name="acceptChat">Receives the server's end of connections to the clan chat, which has its own port.</param>
public sealed class LocalDialer(Action<Stream> accept, Action<Stream>? acceptChat = null) : IMetagameDialer
{
    public Task<Stream> Dial(string host, int port, CancellationToken cancellation)
    {
        var (client, server) = DuplexStream.CreatePair();
        (port == ConnectionSockets.ChatPort && acceptChat != null ? acceptChat : accept)(server);
        return Task.FromResult(client);
    }
}
