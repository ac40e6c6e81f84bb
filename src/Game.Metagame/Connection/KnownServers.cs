using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Trust on first use: stores a server's certificate once the server has let the player
/// in, and accepts only this one afterwards. For servers with self-signed certificates.</summary>
/// <remarks>Thread-safe.</remarks>
/// <param name="file">Stores the address and the certificate's hash of each server, one per line.</param>
public sealed class KnownServers(string file) : IServerTrust
{
    private const int HashLetters = 2 * SHA256.HashSizeInBytes;

    private readonly Lock _lock = new();

    /// <summary>Servers that could not be stored on the disk. They are known until the client ends.</summary>
    private readonly List<string> _unkept = [];

    /// <summary>The hashes of certificates, by address, whose servers have not let the player in yet. The login page of a hotel's network answers in place of any server.</summary>
    private readonly Dictionary<string, string> _unproven = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The file in the folder with the player's settings.</summary>
    public static string DefaultFile => Path.Combine(Runtime.Current.Options.PersistentFolder, "known-servers");

    /// <summary>True to refuse servers that the player has not visited before,
    /// until the player agrees. A link from a stranger may lead anywhere.</summary>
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

    /// <summary>True if the client has connected to this server before.</summary>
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
            _unproven.Remove(address);
            if (Find(Read(), address) is not { } known)
            {
                // The same server may be known under another address.
                if (IsWary && !Read().Any(line => HashIn(line) == hash))
                    throw new AuthenticationException($"The player has never been to {address}.");

                _unproven[address] = hash;
            }
            else if (HashIn(known) != hash)
                throw new AuthenticationException($"Another server answers at {address} than at your first visit. If its owner has set it up anew, remove the line \"{address}\" from {file} and come again.");
        }
    }

    public void Confirm(string host, int port)
    {
        var address = AddressOf(host, port);
        lock (_lock)
        {
            if (_unproven.Remove(address, out var hash))
                Keep(address, hash);
        }
    }

    /// <summary>Identifies an account server independently of its address.</summary>
    /// <returns>The hash of its certificate; null if the client has never connected to this host.</returns>
    public string? FindIdentity(string host)
    {
        lock (_lock)
            return Find(Read(), AddressOf(host, ConnectionSockets.Port)) is { } known ? HashIn(known) : null;
    }

    /// <summary>The hosts under which the client has connected to a server, oldest first.</summary>
    public IReadOnlyList<string> FindHosts(string identity)
    {
        var port = $":{ConnectionSockets.Port}";
        lock (_lock)
            return [.. Read().Where(line => HashIn(line) == identity).Select(AddressIn).Where(address => address.EndsWith(port, StringComparison.Ordinal)).Select(address => address[..^port.Length])];
    }

    /// <summary>The clan chat uses the entry of the account server. It belongs to the same server and receives the account's token.</summary>
    private static string AddressOf(string host, int port) => $"{host}:{(port == ConnectionSockets.ChatPort ? ConnectionSockets.Port : port)}";

    private static string AddressIn(string line) => line[..^(HashLetters + 1)];

    private static string HashIn(string line) => line[^HashLetters..];

    private static string? Find(string[] lines, string address) => lines.FirstOrDefault(line => line.StartsWith($"{address} ", StringComparison.OrdinalIgnoreCase));

    /// <remarks>Damaged lines are skipped.</remarks>
    private string[] Read() => [.. File.Exists(file) ? File.ReadLines(file).Where(static line => line.Length > HashLetters + 1 && line.LastIndexOf(' ') == line.Length - HashLetters - 1) : [], .. _unkept];

    /// <summary>Stores a server. If that fails, the server is kept in memory, so that the player can still play.</summary>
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
