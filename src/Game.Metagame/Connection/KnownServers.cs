using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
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
            // A damaged line says nothing of anybody.
            string[] lines = File.Exists(file) ? [.. File.ReadLines(file).Where(line => line.LastIndexOf(' ') == line.Length - hash.Length - 1)] : [];
            if (lines.FirstOrDefault(line => line.StartsWith($"{address} ", StringComparison.Ordinal)) is not { } known)
                Keep([.. lines, $"{address} {hash}"]);
            else if (!known.EndsWith(hash, StringComparison.Ordinal))
                throw new AuthenticationException($"Another server answers at {address} than at your first visit. If its owner has set it up anew, remove the line \"{address}\" from {file} and come again.");
        }
    }

    /// <summary>Where nothing can be kept, players can still play.</summary>
    private void Keep(string[] lines)
    {
        try
        {
            AtomicFile.Write(file, stream => stream.Write(Encoding.UTF8.GetBytes(string.Concat(lines.Select(static line => $"{line}\n")))));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Cannot keep {file}: {exception.Message}");
        }
    }
}
