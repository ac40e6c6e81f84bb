using Game.Platform.Logs;

namespace Game.LiveOps.Modules;

/// <summary>Adds a prefix to the lines that live-ops modules write to the game's log.</summary>
/// <param name="prefix">The name of the module.</param>
public sealed class LiveopsLogger(ILogger logger, string prefix = "[Liveops SDK] ") : ILogger
{
    public void LogDebug(string message, params object?[] objects) => logger.LogDebug(AddPrefix(message), objects);
    public void LogInfo(string message, params object?[] objects) => logger.LogInfo(AddPrefix(message), objects);
    public void LogWarning(string message, params object?[] objects) => logger.LogWarning(AddPrefix(message), objects);
    public void LogError(string message, params object?[] objects) => logger.LogError(AddPrefix(message), objects);
    public void LogError(Exception exception, string message, params object?[] objects) => logger.LogError(exception, AddPrefix(message), objects);

    private string AddPrefix(string message) => prefix + message;
}
