using System.Text.Json;
using Game.Platform.Logs;
using Game.Platform.Texts;

namespace Game.LiveOps.RemoteActions;

/// <summary>Keeps one object in a file.</summary>
public sealed class FileManager<T>(ILogger logger, string fileName) where T : class
{
    /// <summary>None when there is no such file, or it holds something else.</summary>
    public T? LoadFile()
    {
        try
        {
            return JsonText.Read<T>(File.ReadAllText(fileName));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            logger.LogDebug(exception.Message);
            return null;
        }
    }

    /// <exception cref="IOException">The disk is full or broken.</exception>
    /// <exception cref="UnauthorizedAccessException">Nobody may write there.</exception>
    public void SaveFile(T content) => AtomicFile.Write(fileName, file => JsonSerializer.Serialize(file, content));
}
