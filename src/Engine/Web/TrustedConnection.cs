using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Engine;

/// <summary>Opens TLS connections to servers that an <see cref="IServerTrust"/> verifies.</summary>
public static class TrustedConnection
{
    /// <param name="prepare">Configures the socket before it connects.</param>
    /// <exception cref="AuthenticationException">The certificate is not that of the expected server.</exception>
    public static async Task<SslStream> Open(string host, int port, IServerTrust trust, Action<Socket> prepare, CancellationToken cancellation)
    {
        var socket = await HostConnection.Open(host, port, prepare, cancellation).ConfigureAwait(false);
        try
        {
            // The callback accepts any certificate. It is verified below, before any data is sent, because only that check can explain a
            // refusal.
            var stream = new SslStream(new NetworkStream(socket, ownsSocket: true), leaveInnerStreamOpen: false, static (_, shown, _, _) => shown != null);
            try
            {
                await stream.AuthenticateAsClientAsync(new SslClientAuthenticationOptions { TargetHost = host }, cancellation).ConfigureAwait(false);
            }
            catch (AuthenticationException failure)
            {
                // Nobody has shown a certificate. The login page of a hotel's network may answer in place of the server.
                throw new IOException($"No secure connection to {host}:{port}: {failure.Message}", failure);
            }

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
