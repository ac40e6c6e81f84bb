/*
 * Implements each ILogger method with an empty body, so that code can log without checking for a
 * logger; messages are not even formatted, though callers still evaluate the arguments.
 */
namespace Game.Platform.Logs;

/// <summary>Discards all messages.</summary>
public sealed class NullLogger : ILogger
{
    public void LogDebug(string message, params object?[] objects)
    {
    }

    public void LogInfo(string message, params object?[] objects)
    {
    }

    public void LogWarning(string message, params object?[] objects)
    {
    }

    public void LogError(string message, params object?[] objects)
    {
    }

    public void LogError(Exception exception, string message, params object?[] objects)
    {
    }
}
