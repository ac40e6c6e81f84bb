namespace Game.Platform.Logs;

/// <summary>The log of the live-ops libraries. Messages contain named placeholders for the objects, such as "{player}".</summary>
public interface ILogger
{
    void LogDebug(string message, params object?[] objects);
    void LogInfo(string message, params object?[] objects);
    void LogWarning(string message, params object?[] objects);
    void LogError(string message, params object?[] objects);
    void LogError(Exception exception, string message, params object?[] objects);
}
