/*
 * Drops messages below the given level, fills the placeholders of the others and passes them to
 * the engine's log. The plain methods share Write, and the overload with an exception makes the
 * same level check itself. A threshold of Fatal silences them all, because none writes at that
 * level.
 */
using System.Globalization;

namespace Game.Platform.Logs;

/// <summary>Writes messages of at least a certain level to the engine's log.</summary>
public sealed class EngineLogger(LogLevel logLevel = LogLevel.Verbose) : ILogger
{
    public void LogDebug(string message, params object?[] objects) => Write(LogLevel.Debug, Log.Info, message, objects);
    public void LogInfo(string message, params object?[] objects) => Write(LogLevel.Information, Log.Info, message, objects);
    public void LogWarning(string message, params object?[] objects) => Write(LogLevel.Warning, Log.Warning, message, objects);
    public void LogError(string message, params object?[] objects) => Write(LogLevel.Error, Log.Error, message, objects);

    public void LogError(Exception exception, string message, params object?[] objects)
    {
        if (logLevel <= LogLevel.Error)
            Log.Error($"{Format(message, objects)}. Exception: {exception}\n Fields ");
    }

    /// <summary>
    /// Without objects the message is returned untouched, so braces in it cannot make string.Format
    /// fail.
    /// </summary>
    private static string Format(string message, object?[] objects) =>
        objects.Length == 0 ? message : string.Format(CultureInfo.InvariantCulture, Sanitizer.Sanitize(message), objects);

    private void Write(LogLevel level, Action<string> log, string message, object?[] objects)
    {
        if (logLevel <= level)
            log($"{Format(message, objects)}\n Fields: ");
    }
}
