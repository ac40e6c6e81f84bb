using System.Security.Cryptography.X509Certificates;

namespace Engine;

/// <summary>Verifies the certificates of the game's own servers, which no public certificate authority has signed.</summary>
/// <remarks>Callable from any thread.</remarks>
public interface IServerTrust
{
    /// <summary>Whether this object verifies the server; otherwise public certificate authorities apply.</summary>
    bool Knows(string host, int port);

    /// <exception cref="System.Security.Authentication.AuthenticationException">The certificate is not that of the expected server.</exception>
    void Check(string host, int port, X509Certificate2 shown);

    /// <summary>Called when the server has answered as only a server of the game does.</summary>
    void Confirm(string host, int port)
    {
    }
}
