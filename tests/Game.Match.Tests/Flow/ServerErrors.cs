using Serilog.Core;
using Serilog.Events;

namespace Game.Match.Tests.Flow;

/// <summary>Collects the warnings and errors of a server's log.</summary>
internal sealed class ServerErrors : ILogEventSink
{
    public List<string> Lines { get; } = [];

    public void Emit(LogEvent logEvent)
    {
        if (logEvent.Level >= LogEventLevel.Warning)
            Lines.Add($"{logEvent.RenderMessage()} {logEvent.Exception}");
    }
}
