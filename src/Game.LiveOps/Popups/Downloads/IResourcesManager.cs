namespace Game.LiveOps.Popups;

/// <summary>Fetches popups and keeps each in a folder of its own, so that the next run needs no service.</summary>
/// <remarks>Events come on the main thread.</remarks>
public interface IResourcesManager
{
    /// <summary>A popup is complete; with it comes how many others are still to be fetched.</summary>
    event Action<IPopupData, int>? OnResourceDownloaded;

    /// <summary>A popup is missing something, and why. The next start tries again.</summary>
    event Action<string, string>? OnResourceErrorDownload;

    /// <summary>Fetches those that nobody has asked for in this run.</summary>
    void UpdatePopupsToDownload(IEnumerable<string> popupIds);

    /// <summary>Fetches all popups anew if the player has chosen another language. Until they are there, none is available.</summary>
    void FollowLanguage();

    /// <summary>Writes the popup's page anew.</summary>
    /// <param name="additional">Further texts of the page, and what takes their place.</param>
    /// <param name="order">Which picture is taken where one placeholder has several.</param>
    bool TransformPopup(IPopupData popupData, IReadOnlyDictionary<string, string> additional, int order);

    /// <summary>Somebody has asked for the popup, which may still be on its way.</summary>
    bool IsPopupIdOnList(string popupId);

    bool IsResourcesAvailable(string popupId);

    /// <summary>A popup that is complete.</summary>
    IPopupData? FindPopup(string popupId);

    string GetPopupHtmlPath(string popupId);

    /// <summary>The page does not show: the next start asks for it anew, since whoever made it may have mended it meanwhile.</summary>
    void Distrust(string popupId);

    /// <summary>How many bytes all popups take.</summary>
    long CalculateCacheSize();
}
