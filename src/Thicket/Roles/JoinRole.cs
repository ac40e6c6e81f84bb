using Engine;
using Engine.Desktop;
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Network;
using Game.Metagame.Caches;

namespace Thicket.Roles;

/// <summary>A player of a match on another machine.</summary>
internal sealed class JoinRole : IGameNetworkClientObserver
{
    private readonly MatchProgram _program;
    private readonly GameNetworkClientRemote _client;
    private readonly HolderCollection _holders;
    private bool _isLost;

    private JoinRole(MatchProgram program, RoleOptions options, MetagamePlayerCache player)
    {
        _program = program;
        ConnectionEndpoint[] endpoints = [new(ConnectionProtocol.UDP, options.Port), new(ConnectionProtocol.TCP, options.Port)];
        _client = new GameNetworkClientRemote(options.Host, endpoints, "", player);
        _holders = program.Matches.CreateMultiplayerMatch(_client, LocalMetagame.GameMode);
        _client.Connect();
        _client.AddObserver(this);
    }

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: false, options);
        if (LocalMetagame.CreatePlayer(options) is not { } player)
            return 2;

        using var host = new DesktopHost(program.Runtime, new WindowOptions { Title = $"Thicket: {options.Name}" });
        var role = new JoinRole(program, options, player);
        host.Run();
        role._client.Stop();
        return role._isLost ? 1 : 0;
    }

    public void OnSceneChanged(string sceneName) => Enter(sceneName).Forget();

    public void OnNetworkClientDisconnect(DisconnectReason reason)
    {
        Log.Error($"The match is lost: {reason}");
        _isLost = true;
        _program.Runtime.Quit();
    }

    private async Task Enter(string sceneName)
    {
        await _program.Matches.LoadClientScene(sceneName, _holders);
        _client.SendSceneLoaded();
    }
}
