using System.Diagnostics;
using System.Net.Sockets;
using Backend.Rooms;
using Engine.Network;

namespace Benchmarks.Match;

/// <summary>
/// Whether a machine keeps the tick rate with several full matches, each on a server started by the room scheduler, and the cost of each.
/// </summary>
/// <remarks>
/// Measures the release build of the game, which must exist. The players run on the same machine, at a lower priority.
/// Other builds run at the same time, because the cost of a match depends on the other load of the machine.
/// </remarks>
internal static class Rooms
{
    private const int Port = 7781;
    private const int Players = 20;
    private const int FramesPerSecond = 20;
    private const int SecondsBetweenSchedulers = 5;

    /// <param name="count">The number of rooms for each build.</param>
    /// <param name="others">The programs of other builds for comparison.</param>
    public static void Run(int count, double minutes, params string[] others)
    {
        using var frames = new FrameWatch();
        string[] programs = [ContentFolder.Find("src/Thicket/bin/Release/net10.0/Thicket"), .. others];
        using var accounts = Start(programs[0], frames, "server", "--port", "7998");
        var schedulers = programs.Select((program, number) =>
        {
            // Schedulers that start at the same time would choose the same ports for their servers.
            Thread.Sleep(number * SecondsBetweenSchedulers * 1000);
            return Start(program, frames, "scheduler", "--port", $"{Port + number}", "--free", $"{count}");
        }).ToArray();
        using var end = new AtEnd(Kill);
        var rooms = Ask(count, schedulers.Length).GetAwaiter().GetResult();
        Process.GetCurrentProcess().PriorityClass = ProcessPriorityClass.BelowNormal;
        var watch = Stopwatch.StartNew();
        var tables = rooms.Select((room, number) =>
        {
            var table = new Thread(() => Play(ushort.Parse(room.Address.Split(':')[^1]), number * Players, () => watch.Elapsed.TotalMinutes < minutes + 1)) { IsBackground = true };
            table.Start();
            return table;
        }).ToArray();

        // After this time, all players have landed, and the servers have compiled their code.
        Thread.Sleep(TimeSpan.FromMinutes(1));
        frames.Begin();
        var started = watch.Elapsed;
        var before = Array.ConvertAll(schedulers, Measure);
        while (watch.Elapsed.TotalMinutes < minutes + 1)
        {
            Thread.Sleep(TimeSpan.FromSeconds(30));
            Console.WriteLine($"{watch.Elapsed:mm\\:ss}  {frames}  load of the machine {File.ReadAllText("/proc/loadavg").Split(' ')[0]}");
        }

        foreach (var (program, scheduler, early) in programs.Zip(schedulers, before))
        {
            Console.WriteLine(program);
            foreach (var (id, (time, memory)) in Measure(scheduler).OrderBy(static server => server.Key))
                Console.WriteLine($"server {id}: {(time - early.GetValueOrDefault(id).Time) / (watch.Elapsed - started),7:0.00%} of a core, {memory}");
        }

        Array.ForEach(tables, static table => table.Join());

        void Kill()
        {
            // The servers continue when their scheduler is killed, so they are killed too.
            foreach (var scheduler in schedulers)
            {
                foreach (var id in Measure(scheduler).Keys)
                    Process.GetProcessById(id).Kill();

                scheduler.Kill();
            }

            accounts.Kill();
        }
    }

    private static Process Start(string program, FrameWatch frames, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments)
        {
            RedirectStandardOutput = true,
            Environment = { ["DOTNET_TieredPGO"] = "0", ["STATSD_ENABLED"] = "true", ["STATSD_ADDR"] = $"127.0.0.1:{frames.Port}" },
        };
        var process = Process.Start(start)!;
        process.OutputDataReceived += static (_, line) =>
        {
            if (line.Data is { } text && text.Contains("Error"))
                Console.WriteLine(text);
        };
        process.BeginOutputReadLine();
        return process;
    }

    /// <summary>Requests rooms one after the other, and connects to each.</summary>
    private static async Task<RoomPlace[]> Ask(int count, int schedulers)
    {
        // Waits until the schedulers have started all spare servers.
        await Task.Delay(TimeSpan.FromSeconds(15)).ConfigureAwait(false);
        var rooms = new RoomPlace[count * schedulers];
        for (var i = 0; i < rooms.Length; i++)
        {
            using var client = new TollanClient($"http://127.0.0.1:{Port + (i / count)}", "");
            var watch = Stopwatch.StartNew();
            rooms[i] = await client.Take().ConfigureAwait(false);
            using (var door = new TcpClient())
                await door.ConnectAsync("127.0.0.1", int.Parse(rooms[i].Address.Split(':')[^1])).ConfigureAwait(false);

            Console.WriteLine($"room {i + 1} takes players {watch.Elapsed.TotalMilliseconds:0} ms after it was asked for");
        }

        return rooms;
    }

    /// <summary>Fills one room with players, and its next match as soon as the previous one is over.</summary>
    private static void Play(ushort port, int firstNumber, Func<bool> goesOn)
    {
        while (goesOn())
        {
            var player = new RemotePlayer(firstNumber, new UdpTransport(hasThreads: false), port);
            Walker[] walkers = [.. Enumerable.Range(firstNumber + 1, Players - 1).Select(number => new Walker(number, port))];
            var wasPlaying = false;
            var watch = Stopwatch.StartNew();
            for (var frame = 1; goesOn() && (!wasPlaying || player.IsConnected); frame++)
            {
                player.Frame(1.0 / FramesPerSecond);
                wasPlaying |= player.IsPlaying;
                foreach (var walker in walkers)
                    walker.Frame(1.0 / FramesPerSecond, player.Tick);

                var left = (frame / (double)FramesPerSecond) - watch.Elapsed.TotalSeconds;
                if (left > 0)
                    Thread.Sleep(TimeSpan.FromSeconds(left));
            }

            player.Dispose();
            Array.ForEach(walkers, static walker => walker.Dispose());
        }
    }

    /// <summary>The processor time and memory of each match server so far, by process id.</summary>
    private static Dictionary<int, (TimeSpan Time, ProcessMemory Memory)> Measure(Process scheduler) =>
        Directory.GetDirectories($"/proc/{scheduler.Id}/task")
            .SelectMany(FindChildren)
            .Select(static id => Process.GetProcessById(int.Parse(id)))
            .ToDictionary(static process => process.Id, static process => (process.TotalProcessorTime, ProcessMemory.Of(process.Id)));

    private static string[] FindChildren(string thread)
    {
        try
        {
            return File.ReadAllText(Path.Combine(thread, "children")).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        }
        catch (IOException)
        {
            // The process has just ended.
            return [];
        }
    }
}
