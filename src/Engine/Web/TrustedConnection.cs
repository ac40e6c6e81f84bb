using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;

namespace Engine;

/// <summary>Encrypted connections to servers that an <see cref="IServerTrust"/> knows.</summary>
public static class TrustedConnection
{
    /// <param name="prepare">Sets up the socket.</param>
    /// <exception cref="System.Security.Authentication.AuthenticationException">Somebody else answers there.</exception>
    public static async Task<SslStream> Open(string host, int port, IServerTrust trust, Action<Socket> prepare, CancellationToken cancellation)
    {
        var socket = await HostConnection.Open(host, port, prepare, cancellation).ConfigureAwait(false);
        try
        {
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
