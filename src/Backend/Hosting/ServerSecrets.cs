using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Backend.Hosting;

/// <summary>The server's keys and its certificate. They are created at the first start, and other users of the machine cannot read them.</summary>
/// <param name="folder">The folder that holds them.</param>
public sealed class ServerSecrets(string folder)
{
    private const int KeyBytes = 32;
    private const int Years = 30;
    private const string CertificateFile = "server.pfx";
    private const string RoomKeyFile = "room.key";
    private const string CertificateAdvice = "Take it from a backup: with a new one, every player is warned of a stranger and kept out.";

    /// <summary>True if the folder belongs to a server that has accepted players from other machines.</summary>
    public static bool AreIn(string folder) => File.Exists(Path.Combine(folder, CertificateFile));

    /// <summary>The key by which match servers authenticate to the account server.</summary>
    /// <exception cref="InvalidDataException">The key's file is damaged.</exception>
    public string LoadRoomKey()
    {
        // The certificate is the older file of the two, so that its loss can be noticed.
        if (!File.Exists(Path.Combine(folder, RoomKeyFile)))
            Load(CertificateFile, CreateCertificate);

        return Convert.ToHexString(LoadKey(RoomKeyFile, "Delete it: the next start makes a new one."));
    }

    /// <inheritdoc cref="Players.PublisherUsers"/>
    /// <exception cref="InvalidDataException">The key's file is damaged.</exception>
    public byte[] LoadPublisherKey() => LoadKey("publisher.key", "Take it from a backup: without it, players do not find their accounts.");

    /// <summary>The server's TLS certificate. It is self-signed: clients trust the certificate that they saw at their first connection.</summary>
    /// <exception cref="InvalidDataException">The certificate's file is damaged or lost.</exception>
    public X509Certificate2 LoadCertificate()
    {
        // Another process may be creating both files at this moment, the certificate first.
        if (File.Exists(Path.Combine(folder, RoomKeyFile)) && !AreIn(folder))
            throw new InvalidDataException($"{Path.Combine(folder, CertificateFile)} is lost. {CertificateAdvice} If there is no backup, delete {RoomKeyFile} as well, and the next start makes both anew.");

        var file = Load(CertificateFile, CreateCertificate);
        try
        {
            return X509CertificateLoader.LoadPkcs12(file, password: null);
        }
        catch (CryptographicException exception)
        {
            throw new InvalidDataException($"{Path.Combine(folder, CertificateFile)} is damaged. {CertificateAdvice}", exception);
        }
    }

    /// <remarks>A power failure or a full disk can leave an empty file, and anybody could guess that key.</remarks>
    private byte[] LoadKey(string name, string advice)
    {
        var key = Load(name, static () => RandomNumberGenerator.GetBytes(KeyBytes));
        return key.Length >= KeyBytes ? key : throw new InvalidDataException($"{Path.Combine(folder, name)} is damaged. {advice}");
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
                file.Flush(flushToDisk: true);
            }
            catch (IOException)
            {
                // The disk may be full. A later process with the same id would otherwise find the draft and fail.
                File.Delete(draft);
                throw;
            }

            // Another process may have created the file meanwhile, at its own first start.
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
