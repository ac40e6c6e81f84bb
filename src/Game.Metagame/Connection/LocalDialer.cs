using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Reaches the server inside this program, whatever address is asked for.</summary>
/// <param name="accept">Takes the server's end of each new connection.</param>
/// <param name="acceptChat">Does so for the clan chat, which has a port of its own.</param>
public sealed class LocalDialer(Action<Stream> accept, Action<Stream>? acceptChat = null) : IMetagameDialer
{
    public Task<Stream> Dial(string host, int port, CancellationToken cancellation)
    {
        var (client, server) = DuplexStream.CreatePair();
        (port == ConnectionSockets.ChatPort && acceptChat != null ? acceptChat : accept)(server);
        return Task.FromResult(client);
    }
}
