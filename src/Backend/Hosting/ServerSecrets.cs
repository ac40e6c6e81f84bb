using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Backend.Hosting;

/// <summary>What a server proves itself with. It is made at the first start, and no other user of the machine can read it.</summary>
/// <param name="folder">Where it lies.</param>
public sealed class ServerSecrets(string folder)
{
    private const int KeyBytes = 32;
    private const int Years = 30;
    private const string CertificateFile = "server.pfx";

    /// <summary>Whether a server for players of other machines has run there.</summary>
    public static bool AreIn(string folder) => File.Exists(Path.Combine(folder, CertificateFile));

    /// <summary>Makes match servers known to the server of accounts.</summary>
    public string LoadRoomKey() => Convert.ToHexString(Load("room.key", static () => RandomNumberGenerator.GetBytes(KeyBytes)));

    /// <inheritdoc cref="Players.PublisherUsers"/>
    public byte[] LoadPublisherKey() => Load("publisher.key", static () => RandomNumberGenerator.GetBytes(KeyBytes));

    /// <summary>Makes the server known to players. Nobody vouches for it: they trust the one that they met at their first visit.</summary>
    /// <exception cref="IOException">Its file is damaged.</exception>
    public X509Certificate2 LoadCertificate()
    {
        var file = Load(CertificateFile, CreateCertificate);
        try
        {
            return X509CertificateLoader.LoadPkcs12(file, password: null);
        }
        catch (CryptographicException exception)
        {
            throw new IOException($"{Path.Combine(folder, CertificateFile)} is damaged. Take it from a backup: with a new one, every player is warned of a stranger and kept out.", exception);
        }
    }

    private byte[] Load(string name, Func<byte[]> create)
    {
        var path = Path.Combine(folder, name);
        if (PrivateFile.IsMissing(path))
        {
            Directory.CreateDirectory(folder);
            var draft = $"{path}.{Environment.ProcessId}";
            try
            {
                using var file = PrivateFile.Create(draft);
                file.Write(create());
            }
            catch (IOException)
            {
                // On a full disk; the next try may have the same number, and would stumble over it.
                File.Delete(draft);
                throw;
            }

            // Another program may start for the first time, too.
            if (File.Exists(path))
                File.Delete(draft);
            else
                File.Move(draft, path);
        }

        return File.ReadAllBytes(path);
    }

    private static byte[] CreateCertificate()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Thicket", key, HashAlgorithmName.SHA256);
        using var certificate = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddYears(Years));
        return certificate.Export(X509ContentType.Pkcs12);
    }
}
