using Game.Platform.Logs;

namespace Game.LiveOps.Modules;

/// <summary>The game's log, in which the lines of the modules can be told from others.</summary>
/// <param name="prefix">Whose lines these are.</param>
public sealed class LiveopsLogger(ILogger logger, string prefix = "[Liveops SDK] ") : ILogger
{
    public void LogDebug(string message, params object?[] objects) => logger.LogDebug(AddPrefix(message), objects);
    public void LogInfo(string message, params object?[] objects) => logger.LogInfo(AddPrefix(message), objects);
    public void LogWarning(string message, params object?[] objects) => logger.LogWarning(AddPrefix(message), objects);
    public void LogError(string message, params object?[] objects) => logger.LogError(AddPrefix(message), objects);
    public void LogError(Exception exception, string message, params object?[] objects) => logger.LogError(exception, AddPrefix(message), objects);

    private string AddPrefix(string message) => prefix + message;
}
