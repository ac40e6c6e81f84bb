using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Thicket.Rooms;

/// <summary>The process of a match server, which may be older than this program.</summary>
internal sealed partial class MatchProcess : IDisposable
{
    private const string Processes = "/proc";
    private const string RoomId = "TOLLAN_ROOM_ID";
    private const string SchedulerUrl = "TOLLAN_URL";

    private const int Terminate = 15;

    private readonly Process _process;

    /// <summary>What proves that an adopted process is still the same; none of one's own.</summary>
    private readonly string? _id;

    private bool _isLeaving;

    private MatchProcess(Process process, ushort port, string? id) => (_process, Port, _id) = (process, port, id);

    /// <summary>None of an adopted one.</summary>
    public ushort Port { get; }

    public bool HasEnded => _id == null ? _process.HasExited : ReadSettings(_process.Id).GetValueOrDefault(RoomId) != _id;

    /// <summary>Known only to who has started it.</summary>
    public int? ExitCode => _id == null ? _process.ExitCode : null;

    /// <param name="url">Where the server's scheduler answers.</param>
    /// <exception cref="Win32Exception">There is no such program.</exception>
    public static MatchProcess Start(ProcessStartInfo server, string id, string url, string token, ushort port)
    {
        server.Environment["TOLLAN_ENABLED"] = "true";
        server.Environment[SchedulerUrl] = url;
        server.Environment["TOLLAN_TOKEN"] = token;
        server.Environment[RoomId] = id;
        return new MatchProcess(Process.Start(server)!, port, id: null);
    }

    /// <summary>Those that an earlier run of this program has started for the same scheduler, by the ids of their rooms. They outlive it.</summary>
    public static Dictionary<string, MatchProcess> FindOrphans(string url)
    {
        var found = new Dictionary<string, MatchProcess>();
        foreach (var folder in Directory.Exists(Processes) ? Directory.GetDirectories(Processes) : [])
        {
            if (!int.TryParse(Path.GetFileName(folder), out var number) || ReadSettings(number) is not { Count: > 0 } settings
                || settings.GetValueOrDefault(SchedulerUrl) != url || settings.GetValueOrDefault(RoomId) is not { Length: > 0 } id || HasParent(number))
                continue;

            try
            {
                found.TryAdd(id, new MatchProcess(Process.GetProcessById(number), port: 0, id));
            }
            catch (ArgumentException)
            {
                // It has just ended.
            }
        }

        return found;
    }

    /// <summary>Lets the server end after its match, as its scheduler does by a word. Told twice, it would end at once.</summary>
    public void Leave()
    {
        if (_isLeaving || HasEnded || OperatingSystem.IsWindows())
            return;

        _isLeaving = true;
        Signal(_process.Id, Terminate);
    }

    public void Kill()
    {
        if (!HasEnded)
            _process.Kill();
    }

    public void Dispose() => _process.Dispose();

    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int Signal(int processId, int signal);

    /// <summary>Another run of this program, which is still there, looks after the process.</summary>
    private static bool HasParent(int processId)
    {
        try
        {
            // The name before it may hold anything, also brackets.
            var status = File.ReadAllText($"{Processes}/{processId}/stat");
            var parent = status[(status.LastIndexOf(')') + 2)..].Split(' ')[1];
            return File.ResolveLinkTarget($"{Processes}/{parent}/exe", returnFinalTarget: false)?.FullName == Environment.ProcessPath;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>The variables with which a process was started; none of one that has ended, or is somebody else's.</summary>
    private static Dictionary<string, string> ReadSettings(int processId)
    {
        try
        {
            return File.ReadAllText($"{Processes}/{processId}/environ").Split('\0').Select(static line => line.Split('=', 2)).Where(static pair => pair.Length == 2).DistinctBy(static pair => pair[0]).ToDictionary(static pair => pair[0], static pair => pair[1]);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }
}
