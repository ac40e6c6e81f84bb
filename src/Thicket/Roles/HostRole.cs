using Engine.Desktop;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Screens.Hud;

namespace Thicket.Roles;

/// <summary>Matches without a network, one after the other: host and player in one program.</summary>
internal sealed class HostRole(MatchProgram program, PlayerCredentials player, string gameMode)
{
    private GameNetworkServer? _server;
    private GameNetworkClientLocal? _client;

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: false, options);
        if (LocalMetagame.CreatePlayer(options) is not { } player)
            return 2;

        using var accounts = new AccountHost(options);
        AccountServices.Set("local", accounts, new AccountConfigClient(accounts));
        using var window = new DesktopHost(program.Runtime, new WindowOptions { Background = MatchProgram.Sky });
        var role = new HostRole(program, player, options.Mode);
        var play = role.Play();
        window.Run();
        role.Leave();
        return play.IsFaulted ? 1 : 0;
    }

    private async Task Play()
    {
        try
        {
            while (true)
            {
                var exit = new MatchExit();
                program.Runtime.Set(exit);
                await program.ShowLoading();
                _server = new GameNetworkServer(LocalMetagame.CreateCluster(gameMode), new QuenzaRoomRemote());
                _client = new GameNetworkClientLocal(player);

                // Each step reads many files; the loading picture moves between them.
                await GameTask.NextFrame();
                var matches = program.Matches;
                await GameTask.NextFrame();
                await matches.CreateLocalMatch(_server, _client, gameMode);
                await exit.Left;
                var arena = GameCore.Instance!.CurrentRuleset.ArenaSceneName;
                Leave();
                program.Matches.UnloadMatch(arena);
                GameNetworkServer.RenewMatchId();
            }
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            program.Runtime.Quit();
            throw;
        }
    }

    private void Leave()
    {
        _client?.Stop();
        _server?.StopServer();
    }
}
