using System.Security.Cryptography.X509Certificates;

namespace Game.Metagame.Connection;

/// <summary>Tells servers from those who claim to be them.</summary>
public interface IServerTrust
{
    /// <exception cref="System.Security.Authentication.AuthenticationException">Somebody else answers there.</exception>
    void Check(string host, int port, X509Certificate2 shown);
}
