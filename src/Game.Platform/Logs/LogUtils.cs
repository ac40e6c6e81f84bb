using System.Globalization;
using Game.Platform.Sound;

namespace Game.Platform.Logs;

/// <summary>The game's access to the log. Errors also appear in crash reports.</summary>
public static class LogUtils
{
    public static void LogError(object? message) => Log.Error(Text(message));

    /// <summary>Logs an error together with the name of the object that it concerns.</summary>
    public static void LogError(object? message, EngineObject? context) =>
        Log.Error(context.Exists() ? $"{Text(message)} ({context.Name})" : Text(message));

    public static void LogErrorFormat(string format, params object?[] arguments) =>
        Log.Error(string.Format(CultureInfo.InvariantCulture, format, arguments));

    public static void LogException(Exception exception) => Log.Exception(exception);

    public static void LogMetric(object? message) => Log.Info(Text(message));

    private static string Text(object? message) => Convert.ToString(message, CultureInfo.InvariantCulture) ?? "";
}
