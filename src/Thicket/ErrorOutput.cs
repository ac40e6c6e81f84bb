using Game.Match.Hosting;
using Serilog.Core;
using Serilog.Events;

namespace Thicket;

/// <summary>Writes warnings and errors to the console, or to the log of a server.</summary>
internal static class ErrorOutput
{
    public static void Follow(LogSink log) => log.Received += Write;

    public static void Write(LogEntry entry)
    {
        if (entry.Type == LogType.Info)
            return;

        // Only servers have a logger.
        var (logger, level) = (ServerLog.Logger, entry.Type == LogType.Warning ? LogEventLevel.Warning : LogEventLevel.Error);
        if (logger == Logger.None)
            Console.Error.WriteLine(Describe(entry));
        else if ((Runtime.Ambient?.Find<ServerDefines>() ?? new ServerDefines()).IsLogCollected)
            ServerLog.Say(logger, level, entry.Text, stack: entry.Type == LogType.Warning ? "" : $"{entry.Stack}");
        else
            ServerLog.Say(logger, level, $"{entry}");
    }

    /// <summary>Omits stack traces while a content file is broken, because they would bury the line that says which file to mend.</summary>
    /// <remarks>Servers write all of them: a server runs for months, perhaps with a broken file that affects only players.</remarks>
    private static string Describe(LogEntry entry) => EndReason.LacksContent ? entry.Text : $"{entry}";
}
