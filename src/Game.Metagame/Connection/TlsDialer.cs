using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Reaches servers over the network, and trusts those alone that one certificate vouches for.</summary>
/// <param name="authority">The certificate of the servers' own authority. What the device trusts does not count.</param>
public sealed class TlsDialer(X509Certificate2 authority) : IMetagameDialer
{
    public async Task<Stream> Dial(string host, int port, CancellationToken cancellation)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            ConnectionSockets.Prepare(socket);
            await socket.ConnectAsync(host, port, cancellation).ConfigureAwait(false);
            var stream = new SslStream(new NetworkStream(socket, ownsSocket: true));
            var options = new SslClientAuthenticationOptions
            {
                TargetHost = host,
                CertificateChainPolicy = new X509ChainPolicy
                {
                    TrustMode = X509ChainTrustMode.CustomRootTrust,
                    CustomTrustStore = { authority },
                    RevocationMode = X509RevocationMode.NoCheck,
                },
            };
            await stream.AuthenticateAsClientAsync(options, cancellation).ConfigureAwait(false);
            return stream;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
