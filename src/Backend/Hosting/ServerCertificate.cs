using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Backend.Hosting;

/// <summary>What players know a server by. Nobody vouches for it: they trust the one that they met at their first visit.</summary>
public static class ServerCertificate
{
    private const int Years = 30;

    public static X509Certificate2 Create()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Thicket", key, HashAlgorithmName.SHA256);
        return request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddYears(Years));
    }
}
