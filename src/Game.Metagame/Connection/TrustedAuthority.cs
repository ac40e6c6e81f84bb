using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Game.Metagame.Connection;

/// <summary>Trusts those alone that one certificate vouches for. What the device trusts does not count.</summary>
/// <param name="authority">The certificate of the servers' own authority.</param>
public sealed class TrustedAuthority(X509Certificate2 authority) : IServerTrust
{
    public void Check(string host, int port, X509Certificate2 shown)
    {
        using var chain = new X509Chain();
        chain.ChainPolicy.TrustMode = X509ChainTrustMode.CustomRootTrust;
        chain.ChainPolicy.CustomTrustStore.Add(authority);
        chain.ChainPolicy.RevocationMode = X509RevocationMode.NoCheck;
        if (!chain.Build(shown) || !shown.MatchesHostname(host))
            throw new AuthenticationException($"Nobody vouches for the server at {host}:{port}.");
    }
}
