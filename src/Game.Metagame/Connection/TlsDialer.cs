using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Reaches servers over the network.</summary>
public sealed class TlsDialer(IServerTrust trust) : IMetagameDialer
{
    public async Task<Stream> Dial(string host, int port, CancellationToken cancellation)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            ConnectionSockets.Prepare(socket);
            await socket.ConnectAsync(host, port, cancellation).ConfigureAwait(false);

            // Nothing is said before the check below, which knows why it refuses somebody.
            var stream = new SslStream(new NetworkStream(socket, ownsSocket: true), leaveInnerStreamOpen: false, static (_, shown, _, _) => shown != null);
            await stream.AuthenticateAsClientAsync(new SslClientAuthenticationOptions { TargetHost = host }, cancellation).ConfigureAwait(false);
            using var certificate = new X509Certificate2(stream.RemoteCertificate!);
            trust.Check(host, port, certificate);
            return stream;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
