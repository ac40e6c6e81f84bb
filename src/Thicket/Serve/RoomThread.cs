using System.Diagnostics;
using Game.Match.Hosting;

namespace Thicket.Serve;

/// <summary>A match server inside another program, with its own runtime and thread.</summary>
internal sealed class RoomThread
{
    private const int PortsToTry = 10;

    /// <summary>The distance between two tried ports, larger than one because the next ports belong to the neighbouring match servers.</summary>
    private const int StepBetweenPorts = 100;

    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(3);

    private readonly AccountHost _accounts;
    private readonly Thread _thread;
    private MatchServer? _server;
    private Runtime? _runtime;
    private long _lastNeeded = Stopwatch.GetTimestamp();
    private volatile bool _isLeaving;
    private volatile bool _isStopping;

    public RoomThread(AccountHost accounts, RoleOptions options)
    {
        _accounts = accounts;

        // An exception that leaves the thread would end the program, with all other matches.
        _thread = new Thread(() => Guard.Run(() => Run(options))) { IsBackground = true, Name = "room" };
        _thread.UnsafeStart();
    }

    public bool HasPlayers => _server is { Server.HasClients: true };

    /// <summary>Whether a match runs here, also without players, who may come back to it. A match server that is starting has players on their way.</summary>
    public bool HasMatch => !IsOver && _server is not { Server.IsFree: true };

    /// <summary>Whether the match server has ended.</summary>
    public bool IsOver => !_thread.IsAlive;

    /// <summary>Whether the server had no players for this time. Must be called regularly.</summary>
    private bool IsIdle(TimeSpan time)
    {
        if (HasPlayers)
            _lastNeeded = Stopwatch.GetTimestamp();

        return Stopwatch.GetElapsedTime(_lastNeeded) > time;
    }

    /// <summary>Ends the match server after its current match.</summary>
    public void Leave()
    {
        if (_isLeaving)
            return;

        _isLeaving = true;
        _server?.Leave();
    }

    /// <summary>Ends the match server if it had no players for this time. Must be called regularly.</summary>
    public void LeaveIfIdle(TimeSpan time)
    {
        if (_isLeaving || !IsIdle(time))
            return;

        _isLeaving = true;
        _server?.Leave($"Nobody has played here for {time.TotalMinutes:0} minutes");
    }

    public void Stop()
    {
        _isStopping = true;
        _runtime?.Post(_runtime.Quit);
        _thread.Join(LongestFarewell);
    }

    private void Run(RoleOptions options)
    {
        for (var i = 0; i < PortsToTry && !_isStopping; i++)
        {
            var port = (ushort)(options.Port + (i * StepBetweenPorts));
            using var program = new MatchProgram(isHeadless: true, options with { Port = port }, isAlone: false);
            program.Runtime.Set(Serilog.Log.Logger.ForContext(ConsoleLog.Match, port));
            program.Runtime.Get<ServerDefines>().IsLoopback = !_accounts.IsPublic;
            (_runtime, _server) = (program.Runtime, new MatchServer(program, _accounts.CreateCluster(), new StandaloneRoom(), guestMode: ""));
            if (_isLeaving)
                _server.Leave();

            if (_isStopping || _server.Run() != ServerDelegate.PortTaken)
                return;
        }
    }
}
