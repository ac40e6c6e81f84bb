using System.Runtime.InteropServices;
using Engine;
using Game.Match.Flow;
using Game.Match.Network;
using Serilog;

namespace Thicket.Roles;

/// <summary>A match server without a window.</summary>
internal static class ServerRole
{
    private const int FramesPerSecond = 60;

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: true, options);
        var runtime = program.Runtime;
        runtime.Set<ILogger>(new LoggerConfiguration().WriteTo.Sink(new ConsoleLog()).CreateLogger());
        var room = new QuenzaRoomRemote();
        var server = new GameNetworkServer(LocalMetagame.CreateCluster(), room);
        if (!server.StartServer(options.Port, isLocal: false))
            return 1;

        var referee = program.Matches.CreateServerMatch(server);
        room.OnReceiveRoomGameMode += (gameMode, _) => program.Matches.LoadServerMatch(referee, gameMode).Forget();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);

        runtime.Time.FrameCap = FramesPerSecond;
        var pacer = new FramePacer(runtime);
        while (!runtime.IsQuitting)
            runtime.Frame(pacer.WaitForNext());

        server.StopServer();
        return 0;

        void Stop(PosixSignalContext context)
        {
            context.Cancel = true;
            runtime.Post(runtime.Quit);
        }
    }
}
