namespace Game.LiveOps.Popups;

/// <summary>Shows popups whose pages are downloaded from a service.</summary>
public interface IPopupTool
{
    event Action<string>? OnPopupShowSuccess;

    /// <summary>Raised with the reason if a popup cannot be shown now.</summary>
    event Action<string, string>? OnPopupShowError;

    /// <summary>Shows a popup now, or as soon as possible.</summary>
    /// <param name="impression">The occasion, for analytics.</param>
    void ShowPopup(string popupId, string? impression);

    /// <summary>Downloads popups that may be needed.</summary>
    void UpdatePopupList(IReadOnlyList<string> popupIds);

    bool IsPopupDownloaded(string popupId);
}
