/*
 * Runs two game programs and one account server inside the test process and leads the players
 * through a team code, a shared match and the way back. The constructor starts all of it once to
 * create the accounts, stops it to edit the database, and starts it again. Nothing moves by
 * itself: Until gives both programs one frame per round, and Wait uses it to finish tasks. A
 * Client enters its own runtime for each call, because the code under test looks up its services
 * through Runtime.Current.
 */
using Game.Account.Teams;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Metagame.Teams;
using Game.Screens.Home;
using Game.Screens.Hud;
using Game.Screens.Matchmaking;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Teams;
using Microsoft.Data.Sqlite;
using Protos;
using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>Two players with a program each, and the server that both are on.</summary>
public sealed partial class TeamTests : IDisposable
{
    /// <summary>
    /// Game time per frame is fixed, whatever the clock says. With the pause of 5 milliseconds in
    /// Until, the programs can run up to about three times faster than real time.
    /// </summary>
    private const float FrameSeconds = 1 / 60f;
    private static readonly RoleOptions Options = RoleOptions.Read(["--port", "7710"], hasHost: false)!;

    [Dependency] private static partial ITeams Teams { get; }

    /// <summary>
    /// The first folder is Ann's and also holds accounts.db. The folders outlive End, so the second
    /// Begin finds the same accounts.
    /// </summary>
    private readonly DirectoryInfo[] _folders = [Directory.CreateTempSubdirectory("player"), Directory.CreateTempSubdirectory("player")];
    private Client _ann = null!;
    private Client _bo = null!;
    private AccountHost _accounts = null!;

    public TeamTests()
    {
        // Teams wait in a league in which nobody begins.
        Begin();
        // Everything is shut down before the database is edited, so the second start reads the
        // changed players.
        End();
        Promote(Path.Combine(_folders[0].FullName, "accounts.db"));
        Begin();
        _ann.Do(static () => Runtime.Current.Get<MatchEntry>().GoHome());
        _bo.Do(static () => Runtime.Current.Get<MatchEntry>().GoHome());
        // The tests use Home, which needs the main menu on top, so the constructor waits for it on
        // both sides.
        Until(() => _ann.Top is MainMenuController && _bo.Top is MainMenuController && _ann.HasTeam && _bo.HasTeam);
    }

    [Fact]
    public void Two_players_meet_by_a_code_and_go_into_one_match_and_back_together()
    {
        Wait(_ann.Do(static () => Runtime.Current.Get<MetagameTeamClient>().ChangeGameMode(Game.Account.Modes.GameModeType.Trio)));
        Until(() => _ann.Code.Length > 0);
        var code = _ann.Code;
        // Joining in lower case checks that the code's case does not matter. Do makes Bo's runtime
        // current, so it is Bo who joins.
        Wait(_bo.Do(() => Teams.Join(new JoinTeamArgs { TeamId = code.ToLowerInvariant() })));
        Until(() => _ann.HasMates && _bo.HasMates);
        Assert.Equal((code, code), (_ann.Code, _bo.Code));

        Wait(_ann.BeReady());
        // One ready player must not start the match: Ann is still at home until Bo is ready too.
        Assert.IsType<MainMenuController>(_ann.Top);
        Wait(_bo.BeReady());
        Until(() => _ann.IsIn(MatchState.Lobby) && _bo.IsIn(MatchState.Lobby));
        // Without this check, two programs that both lack a match would pass the comparison below
        // with the same placeholder.
        Assert.NotEqual("UnknownMatchId", _ann.Match);
        Assert.Equal(_ann.Match, _bo.Match);

        _ann.Leave();
        _bo.Leave();
        // The top screen is tested first, because HasMates casts it to the main menu and would
        // throw during the way home.
        Until(() => _ann.Top is MainMenuController && _bo.Top is MainMenuController && _ann.HasMates && _bo.HasMates);
        Assert.Equal(code, _bo.Code);
    }

    /// <summary>
    /// The programs and the server go first, since their files lie in the folders that are deleted.
    /// </summary>
    public void Dispose()
    {
        End();
        foreach (var folder in _folders)
            folder.Delete(recursive: true);
    }

    /// <summary>
    /// Ann must come first: the account host is built inside her runtime and keeps its database in
    /// her folder. Both clients must exist before Wait, which runs frames on both, and the logins
    /// proceed side by side.
    /// </summary>
    private void Begin()
    {
        _ann = new Client(_folders[0], isAlone: true);
        _accounts = _ann.Do(static () => new AccountHost(Options));
        _bo = new Client(_folders[1], isAlone: false);
        Wait(Task.WhenAll(_ann.Login(_accounts), _bo.Login(_accounts)));
    }

    /// <summary>
    /// Takes things down in the reverse order of their use: the server, then Bo, and last Ann, in
    /// whose runtime the server was made.
    /// </summary>
    private void End()
    {
        _accounts.Dispose();
        _bo.Dispose();
        _ann.Dispose();
    }

    private static void Promote(string file)
    {
        // Without pooling, disposing the connection really closes the file, so that it can be
        // opened again and deleted.
        using var database = new SqliteConnection($"Data Source={file};Pooling=False");
        database.Open();
        var players = new List<(long Key, DataPlayer Player)>();
        using var read = new SqliteCommand("SELECT player, data FROM sections WHERE name = 'DataPlayer'", database);
        // The rows are gathered and the reader closed before the first update, so reading and
        // writing do not overlap on the connection.
        using (var rows = read.ExecuteReader())
        {
            while (rows.Read())
                players.Add((rows.GetInt64(0), DataPlayer.Parser.ParseFrom((byte[])rows[1])));
        }

        Assert.Equal(2, players.Count);
        // Each player is parsed, changed in five fields and written back whole, so his other data
        // stays. The key limits each update to his own row.
        foreach (var (key, player) in players)
        {
            (player.Trophies, player.MaxTrophies, player.SeasonMaxTrophies, player.TrophyRoadClaimed, player.League) = (240, 240, 240, 240, 2);
            using var write = new SqliteCommand("UPDATE sections SET data = $data WHERE name = 'DataPlayer' AND player = $player", database);
            write.Parameters.AddWithValue("$data", Google.Protobuf.MessageExtensions.ToByteArray(player));
            write.Parameters.AddWithValue("$player", key);
            write.ExecuteNonQuery();
        }
    }

    /// <summary>
    /// Blocking on the task would stop the frames it may need to finish. A failed task also ends
    /// the loop, and GetResult then throws its own exception, not an AggregateException.
    /// </summary>
    private void Wait(Task task)
    {
        Until(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Each round runs a frame on both programs before the condition is tested, so at least one
    /// frame passes even if it already holds. After 60 real seconds the test fails and names both
    /// top screens.
    /// </summary>
    private void Until(Func<bool> isSo)
    {
        var isDone = SpinWait.SpinUntil(
            () =>
            {
                _ann.Frame();
                _bo.Frame();

                // The match is on a server of its own, for which time does not go faster.
                Thread.Sleep(5);
                return isSo();
            },
            TimeSpan.FromSeconds(60));
        Assert.True(isDone, $"The players are on {_ann.Top?.GetType().Name ?? "nothing"} and {_bo.Top?.GetType().Name ?? "nothing"}.");
    }

    /// <summary>One player's program.</summary>
    private sealed class Client : IDisposable
    {
        private readonly MatchProgram _program;

        public Client(DirectoryInfo folder, bool isAlone)
        {
            _program = new MatchProgram(isHeadless: true, Options, new RuntimeOptions { Headless = true, PersistentFolder = folder.FullName }, isAlone);
            _program.Runtime.Set<IMatchHost>(new MatchHost(_program, accounts: null));
            // The property is read only for its effect, after the match host has been set.
            _ = _program.Matches;
        }

        /// <summary>The code of the player's team as home shows it; empty while he is alone.</summary>
        public string Code => Do(static () => Home.Code);

        public bool HasMates => Do(static () => Home.HasMates);

        public IViewController? Top => Do(static () => Runtime.Current.Get<SceneWireframe>().CurrentViewController?.GetTopMostViewController());

        public void Leave() => Do(static () => Runtime.Current.Get<MatchExit>().Leave());

        public Task BeReady() => Do(static () => Home.ToggleReady());

        /// <summary>
        /// Works only inside Do and while the main menu is on top; the cast throws on another
        /// screen. Code, HasMates and BeReady share this condition.
        /// </summary>
        private static HomeTeam Home => ((MainMenuController)Runtime.Current.Get<SceneWireframe>().CurrentViewController!.GetTopMostViewController()).Team;

        public bool HasTeam => Do(static () => Runtime.Current.Get<MetagameCacheCollection>().TeamCache.ActualTeam.IsValid);

        public string Match => Do(static () => Runtime.Current.Get<Game.Platform.Reporting.GameAnalytics>().MatchId);

        /// <summary>
        /// The account server is chosen inside this client's runtime before the login that needs
        /// it. The task is only started here; the caller must run frames until it ends.
        /// </summary>
        public Task Login(AccountHost accounts) => Do(() =>
        {
            AccountServices.Use(accounts);
            return new AccountPlayer().Login();
        });

        /// <summary>
        /// Gives false, not an error, while no match is enabled or no referee exists, so it can be
        /// polled from home onwards.
        /// </summary>
        public bool IsIn(MatchState state) => Do(() => GameCore.Enabled && GameCore.MatchReferee is { State: var reached } && reached == state);

        public void Frame() => Do(() => _program.Runtime.Frame(FrameSeconds));

        /// <summary>
        /// The runtime is current only while act runs. A task that act returns is not waited for.
        /// </summary>
        public T Do<T>(Func<T> act)
        {
            using var _ = _program.Runtime.Enter();
            return act();
        }

        public void Do(Action act)
        {
            using var _ = _program.Runtime.Enter();
            act();
        }

        public void Dispose() => _program.Dispose();
    }
}
