using Serilog.Core;
using Serilog.Events;

namespace Thicket.Serve;

/// <summary>Writes a server's log to the console, for people.</summary>
internal sealed class ConsoleLog : ILogEventSink
{
    /// <summary>The property with the port of a match, for programs that run several.</summary>
    public const string Match = "match_port";

    public void Emit(LogEvent logEvent)
    {
        var match = logEvent.Properties.TryGetValue(Match, out var port) ? $"[{port}] " : "";

        // With the date, because servers run for months.
        var text = $"{logEvent.Timestamp:yyyy-MM-dd HH:mm:ss} {logEvent.Level} {match}{logEvent.RenderMessage()}";
        var output = logEvent.Level >= LogEventLevel.Warning ? Console.Error : Console.Out;
        output.WriteLine(logEvent.Exception is { } exception ? $"{text}\n{exception}" : text);
    }
}
