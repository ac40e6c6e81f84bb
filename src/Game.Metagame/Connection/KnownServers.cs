using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Trusts whoever answered at the first visit, and nobody else after that: for servers that nobody vouches for.</summary>
/// <remarks>Any thread may ask.</remarks>
/// <param name="file">Keeps the address and the certificate's hash of each server, one a line.</param>
public sealed class KnownServers(string file) : IServerTrust
{
    private readonly Lock _lock = new();

    /// <summary>The file beside the player's settings.</summary>
    public static string DefaultFile => Path.Combine(Runtime.Current.Options.PersistentFolder, "known-servers");

    public void Check(string host, int port, X509Certificate2 shown)
    {
        // The clan chat belongs to the server of the accounts, and hears what opens them.
        var (address, hash) = ($"{host}:{(port == ConnectionSockets.ChatPort ? ConnectionSockets.Port : port)}", shown.GetCertHashString(HashAlgorithmName.SHA256));
        lock (_lock)
        {
            var lines = File.Exists(file) ? File.ReadAllLines(file) : [];
            if (lines.Select(static line => line.Split(' ')).FirstOrDefault(words => words[0] == address) is not { } known)
                File.AppendAllLines(file, [$"{address} {hash}"]);
            else if (known.ElementAtOrDefault(1) != hash)
                throw new AuthenticationException($"Another server answers at {address} than at your first visit. If its owner has set it up anew, remove the line \"{address}\" from {file} and come again.");
        }
    }
}
