using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Trusts those alone that one certificate vouches for. What the device trusts does not count.</summary>
/// <param name="file">The certificate of the servers' own authority.</param>
public sealed class TrustedAuthority(string file) : IServerTrust
{
    /// <summary>It vouches for the servers of accounts, and their chat. The rest of the web is none of its business.</summary>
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
