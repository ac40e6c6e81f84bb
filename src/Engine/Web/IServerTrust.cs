using System.Security.Cryptography.X509Certificates;

namespace Engine;

/// <summary>Tells servers of our own, for which no public authority vouches, from those who claim to be them.</summary>
/// <remarks>Any thread may ask.</remarks>
public interface IServerTrust
{
    /// <summary>Whether this decides about the server there. Otherwise public authorities do.</summary>
    bool Knows(string host, int port);

    /// <exception cref="System.Security.Authentication.AuthenticationException">Somebody else answers there.</exception>
    void Check(string host, int port, X509Certificate2 shown);
}
