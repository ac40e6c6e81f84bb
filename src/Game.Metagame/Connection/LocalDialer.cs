using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Reaches the server inside this program, whatever address is asked for.</summary>
/// <param name="accept">Takes the server's end of each new connection.</param>
public sealed class LocalDialer(Action<Stream> accept) : IMetagameDialer
{
    public Task<Stream> Dial(string host, int port, CancellationToken cancellation)
    {
        var (client, server) = DuplexStream.CreatePair();
        accept(server);
        return Task.FromResult(client);
    }
}
