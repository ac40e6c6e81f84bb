/*
 * Keeps recent breadcrumbs in memory and writes them to disk only when an error arrives. Log fills
 * a bounded queue, and LogMessage either adds to it or, for errors, joins message, player,
 * properties and breadcrumbs into one report and empties the queue. One lock guards the queue, the
 * player text and the file.
 */
using System.Text;

namespace Game.Platform.Reporting;

/// <summary>Writes crash reports to a file that players can send to support, each with the preceding events.</summary>
/// <remarks>Thread-safe.</remarks>
[Service<ICrashMonitor>(IsDefault = true)]
public sealed class CrashReportFile : ICrashMonitor
{
    private const int MostBreadcrumbs = 50;
    private const int MaxFileBytes = 1 << 20;

    private readonly Lock _lock = new();
    private readonly Runtime _runtime = Runtime.Current;
    private readonly Queue<string> _breadcrumbs = [];
    /// <summary>
    /// Complete lines that end with a line break, or empty until SetPlayer is called, so a report
    /// can insert them as they are.
    /// </summary>
    private string _player = "";

    public string Path { get; } = System.IO.Path.Combine(Runtime.Current.Options.PersistentFolder, "crash-reports.txt");

    public void Initialize(Action? callback) => callback?.Invoke();

    public void FinishInitialization() => Log("Started");

    public void Log(string message)
    {
        lock (_lock)
        {
            _breadcrumbs.Enqueue($"{_runtime.Time.UtcNow:HH:mm:ss} {message}");
            // The 51st breadcrumb pushes out the oldest.
            if (_breadcrumbs.Count > MostBreadcrumbs)
                _breadcrumbs.Dequeue();
        }
    }

    public void LogMessage(string message, bool screenshot, IReadOnlyDictionary<string, string>? properties, CrashReportSeverity severity)
    {
        // Milder messages become breadcrumbs only; their properties are not kept.
        if (severity != CrashReportSeverity.Error)
        {
            Log(message);
            return;
        }

        lock (_lock)
        {
            var report = new StringBuilder($"{_runtime.Time.UtcNow:yyyy-MM-dd HH:mm:ss} {message}\n{_player}");
            foreach (var (name, value) in properties ?? new Dictionary<string, string>())
                report.Append($"{name}: {value}\n");

            foreach (var breadcrumb in _breadcrumbs)
                report.Append($"  {breadcrumb}\n");

            // Each breadcrumb appears in one report at most, even if the write below throws.
            _breadcrumbs.Clear();
            Write(report.Append('\n').ToString());
        }
    }

    public void SetPlayer(string publicId, IReadOnlyDictionary<string, string> sessionProperties)
    {
        lock (_lock)
            _player = $"player: {publicId}\n" + string.Concat(sessionProperties.Select(static pair => $"{pair.Key}: {pair.Value}\n"));
    }

    public void Quit() => Log("Ended");

    private void Write(string report)
    {
        Directory.CreateDirectory(_runtime.Options.PersistentFolder);
        // The size is checked before appending, so the file may exceed 1,048,576 bytes by the last
        // report; the next one then starts a new file.
        if (new FileInfo(Path) is { Exists: true, Length: > MaxFileBytes })
            File.Delete(Path);

        File.AppendAllText(Path, report);
    }
}
