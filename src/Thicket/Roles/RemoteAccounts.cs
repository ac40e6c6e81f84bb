using Game.Account.Connection;
using Game.Metagame.Connection;

namespace Thicket.Roles;

/// <summary>The server of accounts on another machine, as this player's program reaches it.</summary>
internal sealed class RemoteAccounts
{
    private const string KnownServersFile = "known-servers";

    public RemoteAccounts(string host)
    {
        var folder = Runtime.Current.Options.PersistentFolder;
        Directory.CreateDirectory(folder);
        (Host, File) = (host, Path.Combine(folder, KnownServersFile));
        var configs = $"http://{(host.Contains(':') ? $"[{host}]" : host)}:{ConnectionSockets.Port}/config/";
        AccountServices.Set(host, new TlsDialer(new KnownServers(File)), new MetagameConfigClient(configs));
    }

    public string Host { get; }

    /// <summary>Where the servers stand whom the player knows.</summary>
    public string File { get; }
}
