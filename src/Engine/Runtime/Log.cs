using System.Diagnostics;

namespace Engine;

public enum LogType { Info, Warning, Error, Exception }

/// <summary>One entry of the log; any thread may write it.</summary>
public readonly record struct LogEntry(LogType Type, string Text, string Stack)
{
    public static LogEntry Of(Exception exception) =>
        new(LogType.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.ToString());

    /// <summary>The text for a console; for an exception, its stack trace.</summary>
    public override string ToString() => Type == LogType.Exception ? Stack : Text;
}

/// <summary>Receives the log entries of one runtime.</summary>
public sealed class LogSink
{
    private readonly ThreadLocal<List<Action<LogEntry>>> _listening = new(static () => []);

    /// <summary>Raised on the thread that logs. Entries that a listener logs meanwhile reach all other listeners.</summary>
    public event Action<LogEntry>? Received;

    internal void Write(in LogEntry entry)
    {
        if (Received is not { } received)
            return;

        // A listener that logs must not be called for its own entries, which would never end.
        var listening = _listening.Value!;
        foreach (var listener in Delegate.EnumerateInvocationList(received))
        {
            if (listening.Contains(listener))
                continue;

            listening.Add(listener);
            try
            {
                listener(entry);
            }
            catch (Exception exception)
            {
                Write(LogEntry.Of(exception));
            }

            listening.Remove(listener);
        }
    }
}

/// <summary>Writes to the log of the runtime in which the calling code was started.</summary>
public static class Log
{
    /// <summary>Receives entries that are logged outside of any runtime.</summary>
    public static LogSink Process { get; } = new();

    public static void Info(string text) => Write(new LogEntry(LogType.Info, text, ""));
    public static void Warning(string text) => Write(new LogEntry(LogType.Warning, text, ""));
    public static void Error(string text) => Write(new LogEntry(LogType.Error, text, new StackTrace(1, false).ToString()));

    public static void Exception(Exception exception)
    {
        if (exception is not RestartException)
            Write(LogEntry.Of(exception));
    }

    public static void Write(in LogEntry entry) => (Runtime.Ambient?.Log ?? Process).Write(entry);
}
