/*
 * Turns this process into a machine that runs match servers for a room scheduler. With an empty
 * Host, Run first opens a listener around a scheduler of its own; otherwise it joins the one at
 * Host. In both cases the RoomMachine talks to options.Url, so even the local scheduler is reached
 * over HTTP, at 127.0.0.1. Run blocks until the machine has finished, and returns 1 if the port
 * cannot be opened or an IOException ends the machine, otherwise 0.
 */
using System.Net;
using System.Runtime.InteropServices;
using Backend.Rooms;
using Game.Match.Flow;
using Game.Match.Hosting;
using Serilog;
using Serilog.Events;
using Thicket.Serve;

namespace Thicket.Rooms;

/// <summary>Runs match servers on this machine and on those that join it.</summary>
internal static class SchedulerRole
{
    public static int Run(SchedulerOptions options)
    {
        Serilog.Log.Logger = ServerOutput.CreateLogger();
        var defines = new ServerDefines();
        var token = defines.TollanToken;
        SchedulerListener? listener = null;
        try
        {
            if (options.Host.Length == 0)
                listener = new SchedulerListener(new RoomScheduler(options.FreeRooms, TimeProvider.System, static (text, what) => ServerLog.LogWarning(text, what)), options.Port, token, static fault => ServerLog.LogException(fault, "The room scheduler failed"));
        }
        catch (HttpListenerException exception)
        {
            ServerLog.LogError("Nobody can reach a room scheduler at port {port}: {reason}", options.Port, exception.Message);
            return 1;
        }

        if (listener != null)
            ServerLog.LogInfo(token.Length > 0 ? "Machines can join at port {port}" : "Without TOLLAN_TOKEN, only this machine reaches port {port}", options.Port);

        // The listener is null on a machine that joins, which using accepts. A local scheduler
        // keeps listening until the machine below has finished.
        using (listener)
        {
            using var leaving = new CancellationTokenSource();
            // Using declarations are disposed in reverse order, so both registrations go before
            // the token source that Leave cancels.
            using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
            using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
            var results = KeptResults.Open(new RuntimeOptions().PersistentFolder, defines);
            try
            {
                // GetResult rethrows the IOException itself. Wait would wrap it in an
                // AggregateException, which the catch below would miss.
                new RoomMachine(options.Url, token, options.Capacity, Environment.ProcessPath!, results).Run(leaving.Token).GetAwaiter().GetResult();
                return 0;
            }
            catch (IOException exception)
            {
                ServerLog.Say(ServerLog.Logger, LogEventLevel.Error, exception.Message);
                return 1;
            }

            // The first signal waits for the last match, a second one ends the program at once.
            void Leave(PosixSignalContext context)
            {
                // Must read the token before cancelling it: true suppresses the default end of the
                // process, and after the next line this would be false even for the first signal.
                context.Cancel = !leaving.IsCancellationRequested;
                leaving.Cancel();
            }
        }
    }
}
