namespace Game.LiveOps.Pages;

/// <summary>Creates the scene objects of a page.</summary>
public interface IPopupRenderer
{
    /// <summary>Creates the objects of a page, distributed over several frames. Returns the root, which is inactive.</summary>
    /// <param name="debugMode">True to attach the page's data to each object, for debugging.</param>
    Task<SceneObject> RenderPopup(PopupConfig popupConfig, PagePictures pictures, Action<PopupClick> onClick, bool debugMode, CancellationToken cancellation);
}

/// <summary>A tap on a button of a page.</summary>
/// <param name="Action">"url" for a web address, else "event".</param>
/// <param name="ClickEventName">The address of the button.</param>
public readonly record struct PopupClick(string? Action, string? ClickEventName);
