using System.Text;
using System.Text.Json;
using Game.Platform.Logs;
using Game.Platform.Texts;

namespace Game.LiveOps.Journeys;

/// <summary>A popup that a journey wants to be shown.</summary>
/// <param name="Id">The id of the action, by which it is confirmed.</param>
/// <param name="PopupId">The popup, which several actions may show.</param>
/// <param name="Execute">Now; else it may come later.</param>
public sealed record JourneyPopup(string Id, string PopupId, bool Execute);

/// <summary>Keeps which popups a player has seen until the service knows, so that no end of the program brings them again (outbox).</summary>
/// <param name="playerId">Several players may use one machine, and no service takes one for another.</param>
internal sealed class ConfirmationFile(string folder, string playerId, ILogger log)
{
    private readonly string _path = Path.Combine(folder, "pj_ConfirmActionFile.bin");

    public IReadOnlyList<JourneyPopup> Load()
    {
        try
        {
            return File.Exists(_path) && JsonText.Read<Content>(File.ReadAllText(_path)) is { } content && content.PlayerId == playerId ? content.ConfirmQueue : [];
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            log.LogDebug($"The confirmations cannot be read: {exception.Message}");
            return [];
        }
    }

    /// <remarks>A full disk costs a player no more than a popup that he has seen.</remarks>
    public void Save(IReadOnlyList<JourneyPopup> popups)
    {
        try
        {
            if (popups.Count > 0)
                AtomicFile.Write(_path, file => file.Write(Encoding.UTF8.GetBytes(JsonText.Write(new Content(playerId, popups)))));
            else
                File.Delete(_path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            UnsavedFiles.Tell("Which popups were seen", _path, exception);
        }
    }

    private sealed record Content(string PlayerId, IReadOnlyList<JourneyPopup> ConfirmQueue);
}
