using System.Text.Json;
using Game.Platform.Logs;
using Game.Platform.Texts;

namespace Game.LiveOps.RemoteActions;

/// <summary>Stores an object in a file as JSON.</summary>
public sealed class FileManager<T>(ILogger logger, string fileName) where T : class
{
    /// <summary>Loads the object; null if the file does not exist or is invalid.</summary>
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
    /// <exception cref="UnauthorizedAccessException">The file is write-protected.</exception>
    public void SaveFile(T content) => AtomicFile.Write(fileName, file => JsonSerializer.Serialize(file, content));
}
