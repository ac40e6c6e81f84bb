using System.Runtime.InteropServices;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Serilog;
using Log = Engine.Log;

namespace Thicket.Roles;

/// <summary>A match server without a window: one match after the other, each as long as somebody plays.</summary>
internal sealed partial class ServerRole
{
    [Dependency] private partial GameCore Core { get; }

    private const int FramesPerSecond = 60;

    /// <summary>Enough to notice who knocks; a match that runs on without players takes several steps in a frame.</summary>
    private const int IdleFramesPerSecond = 10;

    /// <summary>Whoever lost the connection can come back within this time.</summary>
    private const double SecondsToWaitForPlayers = 30;

    private readonly MatchProgram _program;
    private readonly QuenzaClusterServer _cluster;
    private GameNetworkServer _server = null!;
    private string _arena = "";
    private double _lastPlayed;

    private ServerRole(MatchProgram program, string gameMode) => (_program, _cluster) = (program, LocalMetagame.CreateCluster(gameMode));

    private bool IsAbandoned =>
        _arena.Length > 0 && _server.ClientsConnected == 0 && _program.Runtime.Time.RealNow - _lastPlayed > SecondsToWaitForPlayers;

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: true, options);
        program.Runtime.Set<ILogger>(new LoggerConfiguration().WriteTo.Sink(new ConsoleLog()).CreateLogger());
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        return new ServerRole(program, options.Mode).Run() ? 0 : 1;

        void Stop(PosixSignalContext context)
        {
            context.Cancel = true;
            program.Runtime.Post(program.Runtime.Quit);
        }
    }

    private bool Run()
    {
        var pacer = new FramePacer(_program.Runtime);
        var isOpen = Open();
        while (isOpen && !_program.Runtime.IsQuitting)
        {
            _program.Runtime.Time.FrameCap = _server.ClientsConnected > 0 ? FramesPerSecond : IdleFramesPerSecond;
            _program.Runtime.Frame(pacer.WaitForNext());
            if (_server.ClientsConnected > 0)
                _lastPlayed = _program.Runtime.Time.RealNow;
            else if (IsAbandoned)
                isOpen = Reopen();
        }

        _server.StopServer();
        return isOpen;
    }

    private bool Open()
    {
        var room = new QuenzaRoomRemote();
        _server = new GameNetworkServer(_cluster, room);
        var port = _program.Runtime.Get<ServerDefines>().ServerPort;
        if (!_server.StartServer(port, isLocal: false))
        {
            Log.Error($"Port {port} is taken, perhaps by another server. This tries the next one: ./play server --port {port + 1}");
            return false;
        }

        var referee = _program.Matches.CreateServerMatch(_server);
        room.OnReceiveRoomGameMode += (gameMode, _) => Load(referee, gameMode).Forget();
        SpareMemory.Release();
        return true;
    }

    private async Task Load(MatchReferee referee, string gameMode)
    {
        await _program.Matches.LoadServerMatch(referee, gameMode);
        _arena = Core.CurrentRuleset.ArenaSceneName;
        SpareMemory.Release();
    }

    private bool Reopen()
    {
        _server.StopServer();
        _program.Matches.UnloadMatch(_arena);
        _arena = "";
        GameNetworkServer.RenewMatchId();
        GameCore.ReinitializeCount++;
        return Open();
    }
}
