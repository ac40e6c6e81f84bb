using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Players;

namespace Thicket.Roles;

/// <summary>The server of accounts on another machine, as this player's program reaches it.</summary>
internal sealed class RemoteAccounts
{
    private const string KnownServersFile = "known-servers";

    private readonly MetagameClient _client;

    public RemoteAccounts(string host)
    {
        Host = host;
        var runtime = Runtime.Current;
        Directory.CreateDirectory(runtime.Options.PersistentFolder);
        File = Path.Combine(runtime.Options.PersistentFolder, KnownServersFile);
        runtime.Set<IMetagameDialer>(new TlsDialer(new KnownServers(File)));
        runtime.Set<IMetagameConfigClient>(new MetagameConfigClient($"http://{(host.Contains(':') ? $"[{host}]" : host)}:{ConnectionSockets.Port}/config/"));
        runtime.Set(new Player(host));
        runtime.Set<IMetagameClient>(_client = new MetagameClient(host));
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
