using Engine.Desktop;
using Game.Match.Hosting;
using Game.Match.Network;

namespace Thicket.Roles;

/// <summary>A match without a network: host and player in one program.</summary>
internal static class HostRole
{
    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: false, options);
        if (LocalMetagame.CreatePlayer(options) is not { } player)
            return 2;

        using var window = new DesktopHost(program.Runtime, new WindowOptions());
        var server = new GameNetworkServer(LocalMetagame.CreateCluster(options.Mode), new QuenzaRoomRemote());
        var client = new GameNetworkClientLocal(player);
        var play = Play(program, server, client, options.Mode);
        window.Run();
        client.Stop();
        server.StopServer();
        return play.IsFaulted ? 1 : 0;
    }

    private static async Task Play(MatchProgram program, GameNetworkServer server, GameNetworkClientLocal client, string gameMode)
    {
        try
        {
            await program.ShowLoading();
            await program.Matches.CreateLocalMatch(server, client, gameMode);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            program.Runtime.Quit();
            throw;
        }
    }
}
