using Backend.Matches;
using Engine.Desktop;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Screens.Hud;
using Game.Screens.Matches;
using Protos;
using Thicket.Serve;

namespace Thicket.Play;

/// <summary>Plays matches without a network, one after the other, with host and player in one program.</summary>
internal sealed class HostRole(MatchProgram program, RoleOptions options, AccountHost accounts) : IMatchRefereeObserver
{
    /// <summary>The account server is inside this program, and takes no longer than its disk.</summary>
    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(5);

    private readonly AccountPlayer _player = new();
    private readonly QuenzaClusterServer _cluster = accounts.CreateCluster();

    /// <summary>The trophies that a guest has won since the program began. Opponents become stronger with them.</summary>
    private int _trophies;

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: false, options);
        if (!LocalMetagame.HasMode(options.Mode))
            return 2;

        // Checks the animal's name before a window opens.
        LocalMetagame.CreatePlayer(options);
        using var accounts = new AccountHost(options);
        AccountServices.Use(accounts);
        using var window = new DesktopHost(program.Runtime, new WindowOptions { Background = MatchProgram.Sky, Memory = program.Runtime.Get<PreferenceStore>() });
        var role = new HostRole(program, options, accounts);
        program.Runtime.Set<IMatchHost>(new MatchHost(program, role._cluster));
        var play = role.Play();
        window.Run();
        MatchFactory.StopLocalMatch().Wait(LongestFarewell);
        return play.IsFaulted ? 1 : 0;
    }

    public void OnMatchEnded(MatchEndedStruct data, bool isServer)
    {
        if (!isServer)
            _trophies = Math.Max(0, _trophies + GameCore.MatchReferee!.Standings.GetTrophiesDelta(data.RankPosition, _trophies));
    }

    /// <summary>Plays matches until the program ends.</summary>
    public async Task Play()
    {
        try
        {
            while (true)
            {
                var exit = new MatchExit();
                program.Runtime.Set(exit);
                var entering = EnterMatch();
                await program.ShowLoading();

                // Each step reads many files. Frames in between keep the loading picture moving.
                await GameTask.NextFrame();
                var matches = program.Matches;
                await GameTask.NextFrame();
                var pass = await entering;
                var server = new GameNetworkServer(pass == null ? LocalMetagame.CreateCluster(options.Mode) : _cluster, new QuenzaRoomRemote());
                var client = new GameNetworkClientLocal(pass ?? CreateGuest());
                await matches.CreateLocalMatch(server, client, options.Mode, pass == null ? null : matches.FindCountingType(options.Mode));
                GameCore.Instance!.RefereeHolder.AddObserver(this);
                await exit.Left;
                var arena = GameCore.Instance!.CurrentRuleset.ArenaSceneName;
                await MatchFactory.StopLocalMatch();
                matches.UnloadMatch(arena);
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

    /// <summary>Enters the player's account into the next match. Returns none for a guest.</summary>
    private async Task<IPlayerCredentials?> EnterMatch()
    {
        if (options.IsGuest)
            return null;

        try
        {
            await _player.Login();
            await IRoomRemote.Over(_cluster).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = GameNetworkServer.CurrentMatchId } });
            return _player.CreatePass(await _player.FindMatch(options.Mode));
        }
        catch (Exception exception) when (exception is RequestException or OperationCanceledException)
        {
            Log.Warning($"This match is one of a guest, and nothing of it is kept: {exception.Message}");
            return null;
        }
    }

    /// <summary>Creates a guest whose luggage contains the trophies of the earlier matches.</summary>
    private PlayerCredentials CreateGuest() =>
        LocalMetagame.CreatePlayer(options with { Luggage = $"{options.Luggage},{GuestLuggage.Trophies}={_trophies}" });
}
