using Serilog.Core;
using Serilog.Events;

namespace Thicket.Serve;

/// <summary>Writes a server's log for whoever watches it.</summary>
internal sealed class ConsoleLog : ILogEventSink
{
    /// <summary>Begins each line, since servers run for months.</summary>
    public static string Describe(DateTimeOffset time) => $"{time:yyyy-MM-dd HH:mm:ss}";

    public void Emit(LogEvent logEvent)
    {
        var text = $"{Describe(logEvent.Timestamp)} {logEvent.Level} {logEvent.RenderMessage()}";
        Console.WriteLine(logEvent.Exception is { } exception ? $"{text}\n{exception}" : text);
    }
}
