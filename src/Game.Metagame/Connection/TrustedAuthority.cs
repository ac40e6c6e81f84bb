using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Accepts only servers whose certificate was issued by a given authority. The device's own trusted authorities are ignored.</summary>
/// <param name="file">The authority's certificate.</param>
public sealed class TrustedAuthority(string file) : IServerTrust
{
    /// <summary>True for account servers and their chat. Other connections are checked as usual.</summary>
    public bool Knows(string host, int port) => port is ConnectionSockets.Port or ConnectionSockets.ChatPort;

    public void Check(string host, int port, X509Certificate2 shown)
    {
        using var authority = Load();
        using var chain = new X509Chain();
        chain.ChainPolicy.TrustMode = X509ChainTrustMode.CustomRootTrust;
        chain.ChainPolicy.CustomTrustStore.Add(authority);
        chain.ChainPolicy.RevocationMode = X509RevocationMode.NoCheck;
        if (!chain.Build(shown) || !shown.MatchesHostname(host))
            throw new AuthenticationException($"Nobody vouches for the server at {host}:{port}.");
    }

    private X509Certificate2 Load()
    {
        try
        {
            return X509CertificateLoader.LoadCertificateFromFile(file);
        }
        catch (Exception exception) when (exception is CryptographicException or IOException or UnauthorizedAccessException)
        {
            throw new AuthenticationException($"{file} is no certificate that could vouch for a server.", exception);
        }
    }
}
