namespace Thicket.Roles;

/// <summary>Writes to the console what went wrong.</summary>
internal static class ErrorOutput
{
    public static void Follow(LogSink log) => log.Received += Write;

    private static void Write(LogEntry entry)
    {
        if (entry.Type != LogType.Info)
            Console.Error.WriteLine(entry);
    }
}
