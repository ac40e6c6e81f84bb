using System.Globalization;
using Game.Platform.Sound;

namespace Game.Platform.Logs;

/// <summary>The game's own entry to the log; what arrives here as an error also reaches the crash reports.</summary>
public static class LogUtils
{
    public static void LogError(object? message) => Log.Error(Text(message));

    /// <summary>An error that concerns one object.</summary>
    public static void LogError(object? message, EngineObject? context) =>
        Log.Error(context.Exists() ? $"{Text(message)} ({context.Name})" : Text(message));

    public static void LogErrorFormat(string format, params object?[] arguments) =>
        Log.Error(string.Format(CultureInfo.InvariantCulture, format, arguments));

    public static void LogException(Exception exception) => Log.Exception(exception);

    public static void LogMetric(object? message) => Log.Info(Text(message));

    private static string Text(object? message) => Convert.ToString(message, CultureInfo.InvariantCulture) ?? "";
}
