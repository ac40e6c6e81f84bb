/*
 * Compares the raw bytes of the certificate that a server shows with those of the one given to the
 * constructor, and throws unless they are identical; host and port only fill the message.
 */
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Game.Metagame.Connection;

/// <summary>Certificate pinning: accepts only a server with the given certificate.</summary>
public sealed class TrustedCertificate(X509Certificate2 certificate) : IServerTrust
{
    public bool Knows(string host, int port) => true;

    public void Check(string host, int port, X509Certificate2 shown)
    {
        if (!shown.RawDataMemory.Span.SequenceEqual(certificate.RawDataMemory.Span))
            throw new AuthenticationException($"Another server answers at {host}:{port}.");
    }
}
