using System.ComponentModel;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Backend.Rooms;
using Game.Match.Flow;
using Game.Match.Hosting;

namespace Thicket.Rooms;

/// <summary>Runs match servers on this machine by order of the room scheduler. Each is a process of this same program.</summary>
/// <remarks>The processes survive if this one is killed. They finish their matches, and the next run adopts them.</remarks>
/// <param name="url">The address of the scheduler.</param>
/// <param name="capacity">The largest number of match servers on this machine.</param>
/// <param name="program">The executable file.</param>
/// <param name="results">Match results that match servers of this machine have left unsent.</param>
internal sealed class RoomMachine(string url, string token, int capacity, string program, KeptResults results)
{
    /// <summary>The ports below are left to the account server.</summary>
    private const ushort FirstPort = 7800;

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(500);

    private const int MillisecondsBetweenRescues = 20_000;

    /// <summary>Number of conflicts in a row before giving up. The scheduler forgets a killed program earlier than that.</summary>
    private const int MaxConflicts = 20;

    private readonly Dictionary<string, MatchProcess> _servers = MatchProcess.FindOrphans(url);
    private readonly HashSet<string> _ended = [];
    private readonly string _program = Guid.NewGuid().ToString("N");
    private int _conflicts;
    private bool _isReachable = true;
    private long _nextRescue;

    /// <summary>The number of full matches that this machine can run without delays. Each takes up to a twentieth of a core, and 80 MB.</summary>
    /// <remarks>Two fifths of the cores and a fifth of the memory are reserved for peaks and other programs, such as the account server.</remarks>
    public static int DefaultCapacity => (int)Math.Min(Environment.ProcessorCount * 12, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / 100e6);

    /// <summary>Runs until it is told to leave and the last match has ended.</summary>
    /// <exception cref="IOException">Another program runs match servers for a machine of the same name.</exception>
    public async Task Run(CancellationToken leaving)
    {
        using var scheduler = new TollanClient(url, token);
        while (true)
        {
            foreach (var (id, process) in _servers.Where(static server => server.Value.HasEnded).ToArray())
                Bury(id, process);

            if (!leaving.IsCancellationRequested)
                RescueResults();

            try
            {
                string[] ended = [.. _ended];
                var orders = await scheduler.Tell(Environment.MachineName, new MachineReport(capacity, [.. _servers.Keys], ended, leaving.IsCancellationRequested, _program), CancellationToken.None).ConfigureAwait(false);
                _ended.ExceptWith(ended);
                foreach (var id in orders.Start)
                    Start(id);

                foreach (var id in orders.Kill)
                    Kill(id);

                (_isReachable, _conflicts) = (true, 0);
                if (leaving.IsCancellationRequested && orders.Rooms == 0)
                    return;
            }
            catch (HttpRequestException exception) when (exception.StatusCode == HttpStatusCode.Conflict)
            {
                if (++_conflicts > MaxConflicts)
                    throw new IOException($"Another program starts match servers on {Environment.MachineName}. A scheduler does so by itself, and each machine that joins it needs a host name of its own.");
            }
            catch (HttpRequestException exception)
            {
                if (_isReachable && exception.StatusCode != null)
                    ServerLog.LogError("The room scheduler at {url} starts no match servers here: {reason}", url, exception.Message);
                else if (_isReachable)
                    ServerLog.LogWarning("The room scheduler at {url} cannot be reached: {reason}", url, exception.Message);

                _isReachable = false;
                if (leaving.IsCancellationRequested && _servers.Count == 0)
                    return;

                // Without the scheduler, only this program can tell the servers to end.
                if (leaving.IsCancellationRequested)
                {
                    foreach (var server in _servers.Values)
                        server.Leave();
                }
            }

            await Task.Delay(Pause, CancellationToken.None).ConfigureAwait(false);
        }
    }

    /// <summary>
    /// Starts a match server without an order if unsent results lie on this disk and no server runs here, because players wait for the results.
    /// </summary>
    private void RescueResults()
    {
        if (_servers.Count > 0 || Environment.TickCount64 < _nextRescue || !results.AreForgotten)
            return;

        _nextRescue = Environment.TickCount64 + MillisecondsBetweenRescues;
        Start(Guid.NewGuid().ToString("N")[..12]);
    }

    private void Start(string id)
    {
        if (_servers.ContainsKey(id) || _ended.Contains(id))
            return;

        var port = FindPort();
        var server = new ProcessStartInfo(program) { Environment = { ["DOTNET_TieredPGO"] = "0" } };
        server.Environment.TryAdd("TOLLAN_PING_INTERVAL", "5");
        if (Path.GetFileNameWithoutExtension(program) == "dotnet")
            server.ArgumentList.Add(typeof(RoomMachine).Assembly.Location);

        foreach (var argument in (string[])["server", "--port", $"{port}"])
            server.ArgumentList.Add(argument);

        try
        {
            _servers.Add(id, MatchProcess.Start(server, id, url, token, port));
            ServerLog.LogInfo("Match server {id} starts at port {port}", id, port);
        }
        catch (Win32Exception exception)
        {
            // The program may be missing while the operator installs a new version.
            ServerLog.LogError("Match server {id} cannot start: {reason}", id, exception.Message);
            _ended.Add(id);
        }
    }

    private void Kill(string id)
    {
        if (!_servers.TryGetValue(id, out var server))
            return;

        ServerLog.LogError("Match server {id} hangs and is killed", id);
        server.Kill();
    }

    private void Bury(string id, MatchProcess process)
    {
        // 1 means that the server gave up, and has logged the reason.
        if (process.ExitCode is not (null or 0 or 1))
            ServerLog.LogError("Match server {id} ended with {code}", id, process.ExitCode);

        _servers.Remove(id);
        _ended.Add(id);
        process.Dispose();
    }

    private ushort FindPort()
    {
        var port = FirstPort;
        while (_servers.Values.Any(server => server.Port == port) || !IsFree(port))
            port++;

        return port;
    }

    /// <summary>Whether a port is free. Match servers of an earlier run may still use some.</summary>
    private static bool IsFree(ushort port)
    {
        try
        {
            using var udp = new Socket(SocketType.Dgram, ProtocolType.Udp);
            using var tcp = new Socket(SocketType.Stream, ProtocolType.Tcp);
            var address = new IPEndPoint(udp.DualMode ? IPAddress.IPv6Any : IPAddress.Any, port);
            udp.Bind(address);
            tcp.Bind(address);
            return true;
        }
        catch (SocketException exception) when (exception.SocketErrorCode is SocketError.AddressAlreadyInUse or SocketError.AccessDenied)
        {
            return false;
        }
    }
}
