using System.Text;
using System.Text.Json;
using Game.Platform.Logs;
using Game.Platform.Texts;

namespace Game.LiveOps.Journeys;

/// <summary>A popup that a journey requests.</summary>
/// <param name="Id">The id of the action, with which the popup is confirmed.</param>
/// <param name="PopupId">The id of the popup. Several actions may use the same popup.</param>
/// <param name="Execute">True to show the popup now; false to download it only.</param>
public sealed record JourneyPopup(string Id, string PopupId, bool Execute);

/// <summary>Stores the popups that the player has seen until the service has
/// confirmed them (outbox). They are not shown again after a restart.</summary>
/// <param name="playerId">The owner of the confirmations. Those of other players on this device are ignored.</param>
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

    /// <remarks>A full disk is no error: the player only sees a popup twice.</remarks>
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
