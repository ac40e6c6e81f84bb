using System.Diagnostics;

namespace Engine;

public enum LogType { Info, Warning, Error, Exception }

/// <summary>One line of the log, from any thread.</summary>
public readonly record struct LogEntry(LogType Type, string Text, string Stack);

/// <summary>Where the log entries of one runtime arrive.</summary>
public sealed class LogSink
{
    /// <summary>Raised on the thread that logs.</summary>
    public event Action<LogEntry>? Received;

    internal void Write(in LogEntry entry) => Received?.Invoke(entry);
}

/// <summary>Writes to the log of the runtime that started the calling work.</summary>
public static class Log
{
    /// <summary>Hears what is logged outside of any runtime.</summary>
    public static LogSink Process { get; } = new();

    public static void Info(string text) => Write(new LogEntry(LogType.Info, text, ""));
    public static void Warning(string text) => Write(new LogEntry(LogType.Warning, text, ""));
    public static void Error(string text) => Write(new LogEntry(LogType.Error, text, new StackTrace(1, false).ToString()));

    public static void Exception(Exception exception) =>
        Write(new LogEntry(LogType.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.ToString()));

    public static void Write(in LogEntry entry) => (Runtime.Ambient?.Log ?? Process).Write(entry);
}
