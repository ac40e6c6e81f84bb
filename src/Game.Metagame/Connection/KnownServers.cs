using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Trust on first use: believes whoever answered at the first visit, and nobody else after that: for servers that nobody vouches for.</summary>
/// <remarks>Any thread may ask.</remarks>
/// <param name="file">Keeps the address and the certificate's hash of each server, one a line.</param>
public sealed class KnownServers(string file) : IServerTrust
{
    private const int HashLetters = 2 * SHA256.HashSizeInBytes;

    private readonly Lock _lock = new();

    /// <summary>Those of this run that the disk did not take.</summary>
    private readonly List<string> _unkept = [];

    /// <summary>The file beside the player's settings.</summary>
    public static string DefaultFile => Path.Combine(Runtime.Current.Options.PersistentFolder, "known-servers");

    /// <summary>Refuses servers to which the player has never been, until he has agreed: a link from a stranger may lead anywhere.</summary>
    public bool IsWary
    {
        get
        {
            lock (_lock)
                return field;
        }
        set
        {
            lock (_lock)
                field = value;
        }
    }

    /// <summary>True once somebody has answered there, since the first visit is to the accounts.</summary>
    public bool Knows(string host, int port)
    {
        lock (_lock)
            return Find(Read(), AddressOf(host, port)) != null;
    }

    public void Check(string host, int port, X509Certificate2 shown)
    {
        var (address, hash) = (AddressOf(host, port), shown.GetCertHashString(HashAlgorithmName.SHA256));
        lock (_lock)
        {
            if (Find(Read(), address) is not { } known)
            {
                // It may be known by another address.
                if (IsWary && !Read().Any(line => HashIn(line) == hash))
                    throw new AuthenticationException($"The player has never been to {address}.");

                Keep(address, hash);
            }
            else if (HashIn(known) != hash)
                throw new AuthenticationException($"Another server answers at {address} than at your first visit. If its owner has set it up anew, remove the line \"{address}\" from {file} and come again.");
        }
    }

    /// <summary>Tells the server of the accounts at an address from all others, wherever it is reached.</summary>
    /// <returns>The certificate's hash; none before somebody has answered there.</returns>
    public string? FindIdentity(string host)
    {
        lock (_lock)
            return Find(Read(), AddressOf(host, ConnectionSockets.Port)) is { } known ? HashIn(known) : null;
    }

    /// <summary>Where the player has met a server of accounts, the first visit first.</summary>
    public IReadOnlyList<string> FindHosts(string identity)
    {
        var port = $":{ConnectionSockets.Port}";
        lock (_lock)
            return [.. Read().Where(line => HashIn(line) == identity).Select(AddressIn).Where(address => address.EndsWith(port, StringComparison.Ordinal)).Select(address => address[..^port.Length])];
    }

    /// <summary>The clan chat belongs to the server of the accounts, and hears what opens them.</summary>
    private static string AddressOf(string host, int port) => $"{host}:{(port == ConnectionSockets.ChatPort ? ConnectionSockets.Port : port)}";

    private static string AddressIn(string line) => line[..^(HashLetters + 1)];

    private static string HashIn(string line) => line[^HashLetters..];

    private static string? Find(string[] lines, string address) => lines.FirstOrDefault(line => line.StartsWith($"{address} ", StringComparison.OrdinalIgnoreCase));

    /// <remarks>A damaged line says nothing of anybody.</remarks>
    private string[] Read() => [.. File.Exists(file) ? File.ReadLines(file).Where(static line => line.Length > HashLetters + 1 && line.LastIndexOf(' ') == line.Length - HashLetters - 1) : [], .. _unkept];

    /// <summary>Where nothing can be kept, players can still play.</summary>
    private void Keep(string address, string hash)
    {
        var next = $"{address} {hash}";
        try
        {
            SharedFile.Change(file, () => AtomicFile.Write(file, stream => stream.Write(Encoding.UTF8.GetBytes(string.Concat(Read().Append(next).Select(static line => $"{line}\n"))))));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _unkept.Add(next);
            UnsavedFiles.Tell("Known servers", file, exception);
        }
    }
}
