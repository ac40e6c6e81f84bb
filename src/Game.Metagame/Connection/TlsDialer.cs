using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Connects to servers over the network, with TLS.</summary>
public sealed class TlsDialer(IServerTrust trust) : IMetagameDialer
{
    public async Task<Stream> Dial(string host, int port, CancellationToken cancellation) =>
        await TrustedConnection.Open(host, port, trust, ConnectionSockets.Prepare, cancellation).ConfigureAwait(false);
}
