using Game.Metagame.Connection;
using Game.Platform.Preferences;

namespace Game.Metagame.Players;

/// <summary>Finds the player's account when its server has a new address. Computers of friends often get a new one each day.</summary>
/// <remarks>An account is stored under the server's first address. The server is recognised by its certificate, which does not change.</remarks>
public sealed partial class AccountNames(KnownServers servers)
{
    private const string Prefix = "server_";

    [Dependency] private static partial ProtectedPreferences Store { get; }

    /// <summary>True if the client has never connected to this address. The server there may nevertheless have the player's account.</summary>
    public bool IsOpen(string host) => servers.FindIdentity(host) == null && Player.HasAccounts;

    /// <summary>The name under which the player's account on a server is stored, for <see cref="Player.Env"/>.</summary>
    public string Find(string host)
    {
        if (servers.FindIdentity(host) is not { } identity)
            return host;

        // Store the name separately: players may remove a server from the list of known servers and keep their account.
        var name = Choose(host, identity);
        Store.SetString(Prefix + identity, name);
        return name;
    }

    private static bool HasAccount(string name) => new Player(name).HasServerAccount;

    private string Choose(string host, string identity)
    {
        var latest = Store.GetString(Prefix + identity);
        if (HasAccount(host) && (latest.Length == 0 || !IsElsewhere(host, identity)))
            return host;

        return latest.Length > 0 ? latest : servers.FindHosts(identity).LastOrDefault(HasAccount) ?? host;
    }

    /// <summary>True if the account under this name belongs to another server, which had the address before.</summary>
    private static bool IsElsewhere(string name, string identity) =>
        Store.Keys.Any(key => key.StartsWith(Prefix, StringComparison.Ordinal) && key != Prefix + identity && Store.GetString(key) == name);
}
