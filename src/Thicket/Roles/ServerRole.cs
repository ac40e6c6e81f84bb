using System.Runtime.InteropServices;
using Game.Match.Hosting;
using Serilog;
using Log = Engine.Log;

namespace Thicket.Roles;

/// <summary>A match server without a window.</summary>
internal static class ServerRole
{
    private const int FramesPerSecond = 60;

    /// <summary>Enough to notice who knocks; a match that runs on without players takes several steps in a frame.</summary>
    private const int IdleFramesPerSecond = 5;

    /// <summary>For so long a server that waits goes on compiling what it does meanwhile, ever more seldom.</summary>
    private const int SecondsToSettle = 80;

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: true, options);
        var runtime = program.Runtime;
        runtime.Set<ILogger>(new LoggerConfiguration().WriteTo.Sink(new ConsoleLog()).CreateLogger());
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);

        // Nobody starts this server again after its last match.
        var defines = runtime.Get<ServerDefines>();
        if (Environment.GetEnvironmentVariable("REINITIALIZE_LIMIT") is null)
            defines.ReinitializeLimit = int.MaxValue;

        // Its players have no other place to go until the match is over.
        if (Environment.GetEnvironmentVariable("RECONNECT_AS_SPECTATOR") is null)
            defines.ReconnectAsSpectator = true;

        var room = new StandaloneRoom();
        var server = new ServerDelegate(LocalMetagame.CreateCluster(options.Mode), room, program.Matches);
        server.Occupied += program.PrepareMatch;
        server.Loaded += () => SaveMemory(server).Forget();
        server.Start().Forget();
        var pacer = new FramePacer(runtime);
        while (!runtime.IsQuitting && !server.IsDone)
        {
            runtime.Time.FrameCap = server.HasClients ? FramesPerSecond : IdleFramesPerSecond;
            runtime.Frame(pacer.WaitForNext());
        }

        server.Stop();
        if (room.ShouldExitReason == ServerDelegate.PortTaken)
            Log.Error($"Port {options.Port} is taken, perhaps by another server. This tries the next one: ./play server --port {options.Port + 1}");

        return room.ShouldExit ? 1 : 0;

        void Stop(PosixSignalContext context)
        {
            context.Cancel = true;
            runtime.Post(runtime.Quit);
        }
    }

    private static async Task SaveMemory(ServerDelegate server)
    {
        SpareMemory.Release();
        for (var seconds = 5; seconds <= SecondsToSettle && !server.HasClients; seconds *= 2)
        {
            await GameTask.Delay(seconds, Clock.Unscaled);
            if (!server.HasClients)
                SpareMemory.Release();
        }
    }
}
