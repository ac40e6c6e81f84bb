using Serilog.Core;
using Serilog.Events;

namespace Thicket.Serve;

/// <summary>Writes a server's log to the console, for people.</summary>
internal sealed class ConsoleLog : ILogEventSink
{
    /// <summary>The property with the port of a match, for programs that run several.</summary>
    public const string Match = "match_port";

    /// <summary>The time at the start of each line, with the date, because servers run for months.</summary>
    public static string Describe(DateTimeOffset time) => $"{time:yyyy-MM-dd HH:mm:ss}";

    public void Emit(LogEvent logEvent)
    {
        var match = logEvent.Properties.TryGetValue(Match, out var port) ? $"[{port}] " : "";
        var text = $"{Describe(logEvent.Timestamp)} {logEvent.Level} {match}{logEvent.RenderMessage()}";
        Console.WriteLine(logEvent.Exception is { } exception ? $"{text}\n{exception}" : text);
    }
}
