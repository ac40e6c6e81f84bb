/*
 * Runs a RoomMachine against a real SchedulerListener and checks that it starts, replaces, adopts
 * and outlives match servers. The servers are a shell script that logs its process ID, environment
 * and arguments, and then sleeps. WaitForServers reads that log, TellThatReady plays the server's
 * side towards the scheduler, and End kills a process. Each test cancels a token to make the
 * machine leave, and waits for its task to finish.
 */
using System.Diagnostics;
using System.Runtime.Versioning;
using Backend.Rooms;
using Game.Account.Matches;
using Game.Match.Flow;
using Protos;
using Thicket.Rooms;

namespace Thicket.Tests;

[Trait("Starts", "servers")]
public sealed class RoomMachineTests : IDisposable
{
    /// <summary>
    /// Listener, machine and client have to share it.
    /// </summary>
    private const string Token = "secret";

    /// <summary>A fake match server that records its environment and arguments, and runs until it is killed.</summary>
    private const string Server = """
        #!/bin/sh
        echo "$$ $TOLLAN_ENABLED $TOLLAN_URL $TOLLAN_TOKEN $TOLLAN_ROOM_ID $*" >> "$0.log"
        exec sleep 60
        """;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("machine");
    private readonly int _port = FreePort.Find();

    /// <summary>
    /// The script writes its log beside itself, under this path with ".log" added.
    /// </summary>
    private string Program => Path.Combine(_folder.FullName, "server");

    private string Url => $"http://127.0.0.1:{_port}";

    [Fact]
    [SupportedOSPlatform("linux")]
    public async Task Match_servers_are_processes_that_are_replaced_when_they_die_and_end_when_the_machine_leaves()
    {
        File.WriteAllText(Program, Server);
        File.SetUnixFileMode(Program, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        // The scheduler wants two servers, fewer than the machine's capacity of 5, so two are
        // expected. A fault in the listener fails the test.
        using var listener = new SchedulerListener(new RoomScheduler(2, TimeProvider.System), _port, Token, static fault => Assert.Fail($"{fault}"));
        using var client = new TollanClient(Url, Token);
        using var leaving = new CancellationTokenSource();
        var machine = new RoomMachine(Url, Token, capacity: 5, Program, new KeptResults(_folder.FullName)).Run(leaving.Token);

        var servers = await WaitForServers(2);
        // A line of the log splits into the process ID at 0, the four variables at 1 to 4, and the
        // arguments from 5 on. Field 4, the room ID, differs between servers and is not compared
        // here.
        Assert.All(servers, server => Assert.Equal(["true", Url, Token], server[1..4]));
        Assert.All(servers, static server => Assert.Equal(["server", "--port"], server[5..7]));
        // Field 7 is the value of "--port", and two servers on one machine cannot share a port.
        Assert.Equal(2, servers.Select(static server => server[7]).Distinct().Count());
        // As long as the machine stays, no server is told to end.
        foreach (var server in servers)
            Assert.False(await Tell(server));

        // While a new version replaces the match server's program, the file is missing for a moment.
        File.Move(Program, $"{Program}.old");
        End(servers[0]);
        // Leaves the machine time to notice the death and to find no program for the replacement.
        // It has to try again after that.
        await Task.Delay(1500);
        File.Move($"{Program}.old", Program);
        // The log only grows, so the replacement is its third line, and the first still belongs to
        // the killed server.
        servers = await WaitForServers(3);
        await leaving.CancelAsync();
        foreach (var server in servers[1..])
        {
            // The word that a server has to end may take a moment after the cancellation, so the
            // report is repeated until it comes.
            await Patience.Until(() => Tell(server));
            // This server is still running, so the machine has to wait for it.
            Assert.False(machine.IsCompleted);
            End(server);
        }

        await machine.WaitAsync(TimeSpan.FromSeconds(30));

        Task<bool> Tell(string[] server) => TellThatReady(client, server[4]);
    }

    [Fact]
    [SupportedOSPlatform("linux")]
    public async Task Results_on_a_machine_without_match_servers_get_one()
    {
        File.WriteAllText(Program, Server);
        File.SetUnixFileMode(Program, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        var results = new KeptResults(_folder.FullName);
        results.Keep(new PlayerExitArgs { MatchID = "match", PlayerID = "ann" });
        // Makes the kept result look a minute old instead of freshly written.
        File.SetLastWriteTimeUtc(_folder.GetFiles("*.result").Single().FullName, DateTime.UtcNow.AddMinutes(-1));
        // The scheduler wants no servers, so the one that starts can only be there for the kept
        // result.
        using var listener = new SchedulerListener(new RoomScheduler(0, TimeProvider.System), _port, Token, static fault => Assert.Fail($"{fault}"));
        using var leaving = new CancellationTokenSource();
        var machine = new RoomMachine(Url, Token, capacity: 5, Program, results).Run(leaving.Token);
        var server = Assert.Single(await WaitForServers(1));
        await leaving.CancelAsync();
        End(server);
        await machine.WaitAsync(TimeSpan.FromSeconds(30));
    }

    [Fact]
    [SupportedOSPlatform("linux")]
    public async Task A_machine_can_leave_while_its_scheduler_is_away()
    {
        File.WriteAllText(Program, Server);
        File.SetUnixFileMode(Program, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        using var leaving = new CancellationTokenSource();
        Task machine;
        // The listener closes at the end of this block, while the machine and its two servers go
        // on.
        using (new SchedulerListener(new RoomScheduler(2, TimeProvider.System), _port, Token, static fault => Assert.Fail($"{fault}")))
        {
            machine = new RoomMachine(Url, Token, capacity: 5, Program, new KeptResults(_folder.FullName)).Run(leaving.Token);
            await WaitForServers(2);
        }

        await leaving.CancelAsync();
        // Nobody tells the servers to end and the test does not kill them, so the machine has to
        // finish without its scheduler.
        await machine.WaitAsync(TimeSpan.FromSeconds(30));
    }

    /// <summary>Match servers of a killed scheduler have no parent that would notice their end, so the next scheduler has to find them.</summary>
    [Fact]
    [SupportedOSPlatform("linux")]
    public async Task Match_servers_of_a_scheduler_that_was_killed_are_looked_after_by_the_next_one()
    {
        // The sleeping process gets a session of its own and outlives the shell, which prints its
        // ID and exits. The two variables are what marks it as a match server of this scheduler's
        // address, with the room "old".
        using var shell = Process.Start(new ProcessStartInfo("/bin/sh", ["-c", "setsid sleep 60 & echo $!"]) { RedirectStandardOutput = true, Environment = { ["TOLLAN_URL"] = Url, ["TOLLAN_ROOM_ID"] = "old" } })!;
        var server = await shell.StandardOutput.ReadLineAsync();
        await shell.WaitForExitAsync();

        // While a process loads another program, its environment is empty for a moment.
        Assert.True(SpinWait.SpinUntil(() => File.ReadAllText($"/proc/{server}/comm").Trim() == "sleep", TimeSpan.FromSeconds(30)));
        // No servers are wanted, so a room in the list can only be the process that was found.
        var scheduler = new RoomScheduler(0, TimeProvider.System);
        using var listener = new SchedulerListener(scheduler, _port, Token, static fault => Assert.Fail($"{fault}"));
        using var leaving = new CancellationTokenSource();
        var machine = new RoomMachine(Url, Token, capacity: 5, Program, new KeptResults(_folder.FullName)).Run(leaving.Token);
        Assert.True(SpinWait.SpinUntil(() => scheduler.Rooms is [{ Id: "old" }], TimeSpan.FromSeconds(30)));
        await leaving.CancelAsync();
        // Gives the machine a second in which it could wrongly finish, although the adopted server
        // is still alive.
        await Task.Delay(1000);
        Assert.False(machine.IsCompleted);
        End([server!]);
        await machine.WaitAsync(TimeSpan.FromSeconds(30));
    }

    public void Dispose() => _folder.Delete(recursive: true);

    /// <summary>Reports a ready room to the scheduler; returns whether the match server has to end.</summary>
    private static async Task<bool> TellThatReady(TollanClient client, string id) =>
        (await client.Tell(id, new RoomReport(RoomStatus.Ready, Environment.MachineName, ":1", 30, new RoomMetadata("", "")))).MustEnd;

    /// <summary>
    /// Field 0 is the ID that the script logged. Its exec keeps that ID, so this kills the sleeping
    /// process itself.
    /// </summary>
    private static void End(string[] server)
    {
        using var process = Process.GetProcessById(int.Parse(server[0]));
        process.Kill();
    }

    private async Task<string[][]> WaitForServers(int count)
    {
        // Looks every 50 milliseconds, for at most 30 seconds.
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < 30; await Task.Delay(50))
        {
            // The lines of servers that have ended stay in the log, so count means all servers
            // started so far, and more may be returned than asked for.
            if (File.Exists($"{Program}.log") && File.ReadAllLines($"{Program}.log") is var lines && lines.Length >= count)
                return [.. lines.Select(static line => line.Split(' '))];
        }

        throw new TimeoutException($"There are less than {count} servers.");
    }
}
