namespace Thicket.Roles;

/// <summary>Writes to the console what went wrong, also outside of any runtime.</summary>
internal static class ErrorOutput
{
    public static void Follow(Runtime runtime)
    {
        runtime.Log.Received += Write;
        Log.Process.Received += Write;
    }

    private static void Write(LogEntry entry)
    {
        if (entry.Type != LogType.Info)
            Console.Error.WriteLine(entry);
    }
}
