using Game.Match.Hosting;
using Serilog.Core;
using Serilog.Events;
using Thicket.Serve;

namespace Thicket;

/// <summary>Writes warnings and errors to the console, or to the log of a server whose log is collected.</summary>
internal static class ErrorOutput
{
    public static void Follow(LogSink log) => log.Received += Write;

    public static void Write(LogEntry entry)
    {
        if (entry.Type == LogType.Info)
            return;

        // Only servers have a logger.
        if (ServerLog.Logger == Logger.None)
            Console.Error.WriteLine(Describe(entry));
        else if (!(Runtime.Ambient?.Find<ServerDefines>() ?? new ServerDefines()).IsLogCollected)
            Console.Error.WriteLine($"{ConsoleLog.Describe(TimeProvider.System.GetLocalNow())} {entry.Type} {entry}");
        else
            ServerLog.Say(ServerLog.Logger, entry.Type == LogType.Warning ? LogEventLevel.Warning : LogEventLevel.Error, entry.Text, stack: entry.Type == LogType.Warning ? "" : $"{entry.Stack}");
    }

    /// <summary>Omits stack traces while a content file is broken, because they would bury the line that says which file to mend.</summary>
    /// <remarks>Servers write all of them: a server runs for months, perhaps with a broken file that affects only players.</remarks>
    private static string Describe(LogEntry entry) => EndReason.LacksContent ? entry.Text : $"{entry}";
}
