namespace Game.LiveOps.Popups;

/// <summary>Shows popups that were made outside of the game.</summary>
public interface IPopupTool
{
    event Action<string>? OnPopupShowSuccess;

    /// <summary>A popup is not shown now, and why.</summary>
    event Action<string, string>? OnPopupShowError;

    /// <summary>Shows a popup now, or as soon as it may come.</summary>
    /// <param name="impression">What analytics are told of the occasion.</param>
    void ShowPopup(string popupId, string? impression);

    /// <summary>Fetches popups that may be wanted.</summary>
    void UpdatePopupList(IReadOnlyList<string> popupIds);

    bool IsPopupDownloaded(string popupId);
}
