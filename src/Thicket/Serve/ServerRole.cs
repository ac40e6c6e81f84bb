using System.Runtime.InteropServices;
using Game.Match.Hosting;
using Serilog;
using Thicket.Rooms;
using Log = Engine.Log;

namespace Thicket.Serve;

/// <summary>Hosts accounts and matches for players of other machines, without a window.</summary>
internal static class ServerRole
{
    /// <summary>
    /// The longest pause between two memory clean-ups. The just-in-time compiler continues for about that long after a start, at a falling rate.
    /// </summary>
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

        // Ctrl+C in the terminal of a room scheduler also reaches its match servers, which should then finish their matches.
        using var interrupt = new EndSignal(PosixSignal.SIGINT, runtime.Get<ServerDefines>().TollanRoomId.Length > 0 ? Leave : Stop);
        using var terminate = new EndSignal(PosixSignal.SIGTERM, Leave);
        // Closing the console on Windows leaves no time to finish a match. On other systems, a server may outlive its terminal.
        using var close = OperatingSystem.IsWindows() ? new EndSignal(PosixSignal.SIGHUP, Stop) : null;
        room.Server.Occupied += program.PrepareMatch;
        room.Server.Loaded += () => SaveMemory(room.Server, metagame).Forget();
        SaveMemoryOfOthers(room.Server, metagame).Forget();
        var reason = room.Run();

        if (reason.Length > 0)
        {
            // The accounts and the other rooms go on without a room that has failed, and one more opens for the players who were in it. Once no match runs,
            // the program ends, and its service starts it anew.
            do
            {
                Thread.Sleep(MillisecondsBetweenLooks);
            }
            while (!isLeaving && !isStopped && metagame.HasMatches);
        }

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

        // The first signal lets players finish their matches, a second one stops the server at once.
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

    /// <summary>Cleans up after the further match servers, whose matches end later than that of the first one.</summary>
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
        // Only without players, because all matches of this program stand still meanwhile.
        if (!metagame.HasPlayers)
            SpareMemory.Release();

        for (var seconds = 5; seconds <= SecondsToSettle; seconds *= 2)
        {
            await GameTask.Delay(seconds, Clock.Unscaled);

            // Trimming returns the megabytes that the compiler has freed, without a noticeable pause in a match.
            if (server.HasClients || metagame.HasPlayers)
                await Task.Run(SpareMemory.Trim);
            else
                SpareMemory.Release();
        }
    }
}
