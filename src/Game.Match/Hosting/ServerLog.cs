using Serilog;

namespace Game.Match.Hosting;

/// <summary>The match server's structured log: message templates with named places and what belongs there.</summary>
/// <remarks>Writes to the logger that the server put into its runtime, else to the process's.</remarks>
public static class ServerLog
{
    private static ILogger Logger => Runtime.Ambient?.Find<ILogger>() ?? Serilog.Log.Logger;

    public static void LogInfo(string template, params object?[] arguments) => Logger.Information(template, arguments);

    public static void LogDebug(string template, params object?[] arguments) => Logger.Debug(template, arguments);

    public static void LogWarning(string template, params object?[] arguments) => Logger.Warning(template, arguments);

    public static void LogError(string template, params object?[] arguments) => Logger.Error(template, arguments);

    public static void LogException(Exception exception, string template, params object?[] arguments) =>
        Logger.Error(exception, template, arguments);
}
