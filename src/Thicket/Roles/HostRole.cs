using Backend.Matches;
using Engine.Desktop;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Screens.Hud;

namespace Thicket.Roles;

/// <summary>Matches without a network, one after the other: host and player in one program.</summary>
internal sealed class HostRole(MatchProgram program, RoleOptions options) : IMatchRefereeObserver
{
    /// <summary>What the guest has won since the program began, so that his opponents grow with him.</summary>
    private int _trophies;

    private GameNetworkServer? _server;
    private GameNetworkClientLocal? _client;

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: false, options);
        if (LocalMetagame.CreatePlayer(options) == null)
            return 2;

        using var accounts = new AccountHost(options);
        AccountServices.Set("local", accounts, new AccountConfigClient(accounts));
        program.Runtime.Set(accounts.CreatePayments());
        using var window = new DesktopHost(program.Runtime, new WindowOptions { Background = MatchProgram.Sky });
        var role = new HostRole(program, options);
        var play = role.Play();
        window.Run();
        role.Leave();
        return play.IsFaulted ? 1 : 0;
    }

    public void OnMatchEnded(MatchEndedStruct data, bool isServer)
    {
        if (!isServer)
            _trophies = Math.Max(0, _trophies + GameCore.MatchReferee!.Standings.GetTrophiesDelta(data.RankPosition, _trophies));
    }

    /// <summary>Where a guest says how good he is, that holds for all his matches.</summary>
    private PlayerCredentials CreateGuest() =>
        LocalMetagame.CreatePlayer(options with { Luggage = $"{options.Luggage},{GuestLuggage.Trophies}={_trophies}" })!;

    private async Task Play()
    {
        try
        {
            while (true)
            {
                var exit = new MatchExit();
                program.Runtime.Set(exit);
                await program.ShowLoading();
                _server = new GameNetworkServer(LocalMetagame.CreateCluster(options.Mode), new QuenzaRoomRemote());
                _client = new GameNetworkClientLocal(CreateGuest());

                // Each step reads many files; the loading picture moves between them.
                await GameTask.NextFrame();
                var matches = program.Matches;
                await GameTask.NextFrame();
                await matches.CreateLocalMatch(_server, _client, options.Mode);
                GameCore.Instance!.RefereeHolder.AddObserver(this);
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
