using Game.Match.Hosting;
using Serilog;
using Serilog.Events;

namespace Thicket.Roles;

/// <summary>Writes to the console what went wrong, or into the log of a server whose log is collected.</summary>
internal static class ErrorOutput
{
    public static void Follow(LogSink log) => log.Received += Write;

    private static void Write(LogEntry entry)
    {
        if (entry.Type == LogType.Info)
            return;

        if (Runtime.Ambient is not { } runtime || runtime.Find<ILogger>() == null || runtime.Find<ServerDefines>() is not { IsLogCollected: true })
            Console.Error.WriteLine(entry);
        else
            ServerLog.Say(ServerLog.Logger, entry.Type == LogType.Warning ? LogEventLevel.Warning : LogEventLevel.Error, entry.Text, stack: entry.Type == LogType.Warning ? "" : $"{entry.Stack}");
    }
}
