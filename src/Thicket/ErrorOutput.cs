using Engine;

namespace Thicket;

/// <summary>Writes the log to the console, also what is logged outside of any runtime.</summary>
internal static class ErrorOutput
{
    public static void Follow(Runtime runtime)
    {
        runtime.Log.Received += Write;
        Log.Process.Received += Write;
    }

    private static void Write(LogEntry entry) => Console.Error.WriteLine(entry);
}
