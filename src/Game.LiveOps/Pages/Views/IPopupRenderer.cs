namespace Game.LiveOps.Pages;

/// <summary>Builds the objects that show a page.</summary>
public interface IPopupRenderer
{
    /// <summary>Makes all that the page shows, over as many frames as that takes, and returns its root, which is switched off.</summary>
    /// <param name="debugMode">Leaves with each object what the page says of it.</param>
    Task<SceneObject> RenderPopup(PopupConfig popupConfig, PagePictures pictures, Action<PopupClick> onClick, bool debugMode, CancellationToken cancellation);
}

/// <summary>A tap on a button of a page.</summary>
/// <param name="Action">"url" if it leads to the web, else "event".</param>
/// <param name="ClickEventName">The address that the button names.</param>
public readonly record struct PopupClick(string? Action, string? ClickEventName);
