using Game.Match.Hosting;
using Serilog.Core;
using Serilog.Events;
using Thicket.Serve;

namespace Thicket;

/// <summary>Writes to the console what went wrong, or into the log of a server whose log is collected.</summary>
internal static class ErrorOutput
{
    public static void Follow(LogSink log) => log.Received += Write;

    public static void Write(LogEntry entry)
    {
        if (entry.Type == LogType.Info)
            return;

        // Only servers have one.
        if (ServerLog.Logger == Logger.None)
            Console.Error.WriteLine(Describe(entry));
        else if (!(Runtime.Ambient?.Find<ServerDefines>() ?? new ServerDefines()).IsLogCollected)
            Console.Error.WriteLine($"{ConsoleLog.Describe(TimeProvider.System.GetLocalNow())} {entry.Type} {entry}");
        else
            ServerLog.Say(ServerLog.Logger, entry.Type == LogType.Warning ? LogEventLevel.Warning : LogEventLevel.Error, entry.Text, stack: entry.Type == LogType.Warning ? "" : $"{entry.Stack}");
    }

    /// <summary>Stack traces of what fails for want of a broken file would bury the line that says where to mend it.</summary>
    /// <remarks>Servers write all of them: they go on for months, perhaps with a broken file that only players miss.</remarks>
    private static string Describe(LogEntry entry) => EndReason.LacksContent ? entry.Text : $"{entry}";
}
