using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Thicket.Rooms;

/// <summary>The process of a match server. It may have been started by an earlier run of this program.</summary>
internal sealed partial class MatchProcess : IDisposable
{
    private const string Processes = "/proc";
    private const string RoomId = "TOLLAN_ROOM_ID";
    private const string SchedulerUrl = "TOLLAN_URL";

    private const int TerminateSignal = 15;

    private readonly Process _process;

    /// <summary>
    /// The room id by which an adopted process is recognised, since its number may be reused. None for a process that this run has started.
    /// </summary>
    private readonly string? _id;

    private bool _isLeaving;

    private MatchProcess(Process process, ushort port, string? id) => (_process, Port, _id) = (process, port, id);

    /// <summary>The port of the match server; 0 for an adopted process.</summary>
    public ushort Port { get; }

    public bool HasEnded => _id == null ? _process.HasExited : ReadSettings(_process.Id).GetValueOrDefault(RoomId) != _id;

    /// <summary>The exit code; none for an adopted process, because only the parent learns it.</summary>
    public int? ExitCode => _id == null ? _process.ExitCode : null;

    /// <param name="url">The address of the server's scheduler.</param>
    /// <exception cref="Win32Exception">The program does not exist.</exception>
    public static MatchProcess Start(ProcessStartInfo server, string id, string url, string token, ushort port)
    {
        server.Environment["TOLLAN_ENABLED"] = "true";
        server.Environment[SchedulerUrl] = url;
        server.Environment["TOLLAN_TOKEN"] = token;
        server.Environment[RoomId] = id;
        return new MatchProcess(Process.Start(server)!, port, id: null);
    }

    /// <summary>
    /// Finds the match servers that an earlier run of this program has started for the same scheduler, by room id. They outlive that run.
    /// </summary>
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
                // The process has just ended.
            }
        }

        return found;
    }

    /// <summary>Asks the server to end after its match. Sends the signal only once, because a second one ends the server at once.</summary>
    public void Leave()
    {
        if (_isLeaving || HasEnded || OperatingSystem.IsWindows())
            return;

        _isLeaving = true;
        Signal(_process.Id, TerminateSignal);
    }

    public void Kill()
    {
        if (!HasEnded)
            _process.Kill();
    }

    public void Dispose() => _process.Dispose();

    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int Signal(int processId, int signal);

    /// <summary>Whether another running instance of this program has started the process, and looks after it.</summary>
    private static bool HasParent(int processId)
    {
        try
        {
            // The process name in front may contain any characters, even brackets.
            var status = File.ReadAllText($"{Processes}/{processId}/stat");
            var parent = status[(status.LastIndexOf(')') + 2)..].Split(' ')[1];
            return File.ResolveLinkTarget($"{Processes}/{parent}/exe", returnFinalTarget: false)?.FullName == Environment.ProcessPath;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Returns the environment variables of a process. Empty if the process has ended or belongs to another user.</summary>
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
