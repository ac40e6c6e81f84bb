using System.ComponentModel;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Backend.Rooms;
using Game.Match.Flow;
using Game.Match.Hosting;

namespace Thicket.Rooms;

/// <summary>Runs match servers on this machine as the room scheduler wants them, each a process of this same program.</summary>
/// <remarks>They live on when this one is killed, end their matches, and belong to the next one.</remarks>
/// <param name="url">Where the scheduler answers.</param>
/// <param name="capacity">So many match servers fit on this machine.</param>
/// <param name="program">The file that is run.</param>
/// <param name="results">What match servers of this machine have left behind.</param>
internal sealed class RoomMachine(string url, string token, int capacity, string program, KeptResults results)
{
    /// <summary>Leaves some to the server that keeps the accounts.</summary>
    private const ushort FirstPort = 7800;

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(500);

    private const int MillisecondsBetweenRescues = 20_000;

    /// <summary>By then, one that was killed does not seem to be there any more.</summary>
    private const int LongestConflict = 20;

    private readonly Dictionary<string, MatchProcess> _servers = MatchProcess.FindOrphans(url);
    private readonly HashSet<string> _ended = [];
    private readonly string _program = Guid.NewGuid().ToString("N");
    private int _conflicts;
    private bool _isReachable = true;
    private long _nextRescue;

    /// <summary>As many full matches as a machine can play without being late: each takes up to a twentieth of a core, and eighty megabytes.</summary>
    /// <remarks>Two fifths of the cores and a fifth of the memory are left for peaks, and for whatever else runs there, as the accounts do.</remarks>
    public static int DefaultCapacity => (int)Math.Min(Environment.ProcessorCount * 12, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / 100e6);

    /// <summary>Runs until it is asked to leave and the last match has ended.</summary>
    /// <exception cref="IOException">Another program starts match servers for a machine of this name.</exception>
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
                if (++_conflicts > LongestConflict)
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

                // Nobody else can tell them.
                if (leaving.IsCancellationRequested)
                {
                    foreach (var server in _servers.Values)
                        server.Leave();
                }
            }

            await Task.Delay(Pause, CancellationToken.None).ConfigureAwait(false);
        }
    }

    /// <summary>The matches of a machine may have gone elsewhere after its last server died, but players wait for what is on this disk.</summary>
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
            // The program may be missing while somebody puts a new version in its place.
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
        // One that gives up has said why.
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

    /// <summary>Servers of an earlier run may still be there.</summary>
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
