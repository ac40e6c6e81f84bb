using System.Runtime.InteropServices;
using Game.Match.Hosting;
using Serilog;
using Thicket.Rooms;
using Log = Engine.Log;

namespace Thicket.Serve;

/// <summary>Keeps accounts and hosts matches for players of other machines, without a window.</summary>
internal static class ServerRole
{
    /// <summary>For so long a server goes on compiling what it does, waiting or in a match, ever more seldom.</summary>
    private const int SecondsToSettle = 80;

    private const int MillisecondsBetweenLooks = 100, SecondsBetweenLooks = 5;

    public static int Run(RoleOptions options)
    {
        SpareMemory.AvoidGaps();
        var (isLeaving, isStopped) = (false, false);
        using var program = new MatchProgram(isHeadless: true, options);
        var runtime = program.Runtime;
        runtime.Set(Serilog.Log.Logger = ServerOutput.CreateLogger());
        if (!LocalMetagame.HasMode(options.Mode))
            return 2;

        using var metagame = new MetagameLink(options);
        MatchServer room;
        try
        {
            room = new MatchServer(program, metagame.Open(), RoomManagers.Create(), options.Mode);
        }
        catch (SettingException exception)
        {
            ServerLog.LogError("Failed to initialize quenza server! {reason}", exception.Message);
            return 1;
        }

        // Whoever interrupts a room scheduler in its terminal interrupts its match servers as well, and means all of them to end their matches.
        using var interrupt = new EndSignal(PosixSignal.SIGINT, runtime.Get<ServerDefines>().TollanRoomId.Length > 0 ? Leave : Stop);
        using var terminate = new EndSignal(PosixSignal.SIGTERM, Leave);
        // Who closes the console on Windows leaves no time for a match. Elsewhere a server may outlive its terminal.
        using var close = OperatingSystem.IsWindows() ? new EndSignal(PosixSignal.SIGHUP, Stop) : null;
        room.Server.Occupied += program.PrepareMatch;
        room.Server.Loaded += () => SaveMemory(room.Server, metagame).Forget();
        SaveMemoryOfOthers(room.Server, metagame).Forget();
        var reason = room.Run();

        // When this room cannot go on, the matches in others still can.
        while (!isStopped && (isLeaving || reason.Length > 0) && !metagame.Leave())
            Thread.Sleep(MillisecondsBetweenLooks);

        if (reason == ServerDelegate.PortTaken)
            Log.Error($"Port {options.Port} is taken, perhaps by another server. This tries the next one: ./play server --port {options.Port + 1}");

        if (metagame.Refusal.Length > 0)
            ServerLog.LogError("Failed to initialize quenza server! {reason}", metagame.Refusal);

        return reason.Length + metagame.Refusal.Length > 0 ? 1 : 0;

        void Stop(PosixSignalContext context)
        {
            (context.Cancel, isStopped) = (true, true);
            runtime.Post(runtime.Quit);
        }

        // Players finish their matches, unless somebody says it twice.
        void Leave(PosixSignalContext context)
        {
            if (isLeaving)
            {
                Stop(context);
                return;
            }

            (context.Cancel, isLeaving) = (true, true);
            room.Leave();
            metagame.Leave();
        }
    }

    /// <summary>Further match servers leave as much behind as the first one, and end their matches later.</summary>
    private static async Task SaveMemoryOfOthers(ServerDelegate server, MetagameLink metagame)
    {
        for (var hadPlayers = false; ; hadPlayers = metagame.HasPlayers)
        {
            await GameTask.Delay(SecondsBetweenLooks, Clock.Unscaled);
            if (hadPlayers && !metagame.HasPlayers && !server.HasClients)
                SaveMemory(server, metagame).Forget();
        }
    }

    private static async Task SaveMemory(ServerDelegate server, MetagameLink metagame)
    {
        // It takes a while, during which every match in this program stands still.
        if (!metagame.HasPlayers)
            SpareMemory.Release();

        for (var seconds = 5; seconds <= SecondsToSettle; seconds *= 2)
        {
            await GameTask.Delay(seconds, Clock.Unscaled);

            // What the compiler has freed is some megabytes, and a match does not notice when they go.
            if (server.HasClients || metagame.HasPlayers)
                await Task.Run(SpareMemory.Trim);
            else
                SpareMemory.Release();
        }
    }
}
