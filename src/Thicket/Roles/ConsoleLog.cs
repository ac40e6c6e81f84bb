using Serilog.Core;
using Serilog.Events;

namespace Thicket.Roles;

/// <summary>Writes a server's log for whoever watches it.</summary>
internal sealed class ConsoleLog : ILogEventSink
{
    public void Emit(LogEvent logEvent)
    {
        var text = $"{logEvent.Timestamp:HH:mm:ss} {logEvent.Level} {logEvent.RenderMessage()}";
        Console.WriteLine(logEvent.Exception is { } exception ? $"{text}\n{exception}" : text);
    }
}
