using Game.Metagame.Connection;
using Game.Platform.Preferences;

namespace Game.Metagame.Players;

/// <summary>Finds the player's account again when its server has got another address, as the machines of friends do from day to day.</summary>
/// <remarks>An account is kept under the address where it began. It goes with the server, whose certificate stays.</remarks>
public sealed partial class AccountNames(KnownServers servers)
{
    private const string Prefix = "server_";

    [Dependency] private static partial ProtectedPreferences Store { get; }

    /// <summary>Nobody has answered there yet, and it may turn out to be a server that knows the player.</summary>
    public bool IsOpen(string host) => servers.FindIdentity(host) == null && Player.HasAccounts;

    /// <summary>The name under which the player's account on a server is kept, as <see cref="Player.Env"/> has it.</summary>
    public string Find(string host)
    {
        if (servers.FindIdentity(host) is not { } identity)
            return host;

        // Players may remove a server from those that they know, and keep their account.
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

    /// <summary>Another server had the address, and has the account.</summary>
    private static bool IsElsewhere(string name, string identity) =>
        Store.Keys.Any(key => key.StartsWith(Prefix, StringComparison.Ordinal) && key != Prefix + identity && Store.GetString(key) == name);
}
