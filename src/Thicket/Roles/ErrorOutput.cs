using Game.Match.Hosting;
using Serilog;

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
        else if (entry.Type == LogType.Warning)
            ServerLog.LogWarning("{text}", entry.Text);
        else
            ServerLog.LogError("{text}", $"{entry.Text}\n{entry.Stack}");
    }
}
