namespace Game.LiveOps.Popups;

/// <summary>Downloads popups and stores each in a folder of its own, so that the next start needs no download.</summary>
/// <remarks>Events are raised on the main thread.</remarks>
public interface IResourcesManager
{
    /// <summary>Raised when a popup is complete, with the number of popups that are still to be loaded.</summary>
    event Action<IPopupData, int>? OnResourceDownloaded;

    /// <summary>Raised with the reason if a popup could not be loaded completely. The next start tries again.</summary>
    event Action<string, string>? OnResourceErrorDownload;

    /// <summary>Loads the popups that were not requested before in this session.</summary>
    void UpdatePopupsToDownload(IEnumerable<string> popupIds);

    /// <summary>Loads all popups again if the player has changed the language. Until then, they are not available.</summary>
    void FollowLanguage();

    /// <summary>Writes the page of a popup again, with other values for its placeholders.</summary>
    /// <param name="additional">Further placeholders and their values.</param>
    /// <param name="order">The index of the picture to use for placeholders with several pictures.</param>
    bool TransformPopup(IPopupData popupData, IReadOnlyDictionary<string, string> additional, int order);

    /// <summary>True if the popup was requested. It may still be loading.</summary>
    bool IsPopupIdOnList(string popupId);

    bool IsResourcesAvailable(string popupId);

    /// <summary>Finds a complete popup; null if it is not available.</summary>
    IPopupData? FindPopup(string popupId);

    string GetPopupHtmlPath(string popupId);

    /// <summary>Marks a popup whose page cannot be shown. It is downloaded again
    /// at the next start, as its author may have corrected it by then.</summary>
    void Distrust(string popupId);

    /// <summary>The size of all popups on the disk in bytes.</summary>
    long CalculateCacheSize();
}
