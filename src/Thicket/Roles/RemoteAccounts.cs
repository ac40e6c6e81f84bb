using Game.Account.Connection;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Players;

namespace Thicket.Roles;

/// <summary>The server of accounts on another machine, as this player's program reaches it.</summary>
internal sealed class RemoteAccounts
{
    private const string KnownServersFile = "known-servers";

    private readonly IMetagameClient _client;

    public RemoteAccounts(string host)
    {
        var folder = Runtime.Current.Options.PersistentFolder;
        Directory.CreateDirectory(folder);
        (Host, File) = (host, Path.Combine(folder, KnownServersFile));
        var configs = $"http://{(host.Contains(':') ? $"[{host}]" : host)}:{ConnectionSockets.Port}/config/";
        _client = AccountServices.Set(host, new TlsDialer(new KnownServers(File)), new MetagameConfigClient(configs));
    }

    public string Host { get; }

    /// <summary>Where the servers stand whom the player knows.</summary>
    public string File { get; }

    /// <summary>Logs the player in; false when another server answers there than at his first visit.</summary>
    /// <remarks>A machine that keeps no accounts may still host matches for guests.</remarks>
    public async Task<bool> Login()
    {
        var connected = new TaskCompletionSource<(ConnectionEvent News, RequestException? Error)>();
        _client.Changed += (news, error) => connected.TrySetResult((news, error));
        _client.Connect();
        var (news, error) = await connected.Task;
        if (news != ConnectionEvent.Connected)
            return error?.Code != QuenzaCodes.Unauthorized;

        try
        {
            await new MetagameLoaderClient(Runtime.Current.Get<Player>()).Load();
        }
        catch (RequestException failure)
        {
            Log.Warning($"The player could not log in: {failure}");
        }

        return true;
    }
}
