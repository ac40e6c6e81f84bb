namespace Game.LiveOps.Popups;

/// <summary>Controls a popup on the screen, and reports its progress to the scheduler.</summary>
public interface IPopupController
{
    IPopupData PopupData { get; }
    bool IsPopupVisible { get; }

    /// <summary>True after the first call of <see cref="Load"/>.</summary>
    bool IsAlreadyInitialized { get; }

    /// <summary>True if the page is loaded into the view.</summary>
    bool IsLoaded { get; }

    /// <summary>The seconds between the closing of the page and <see cref="OnHide"/>.</summary>
    float DelayToClose { set; }

    /// <summary>The seconds between a call-to-action and <see cref="OnHide"/>.</summary>
    float DelayToCloseAfterCTA { set; }

    event Action? OnShow;

    /// <summary>Raised when the popup has ended.</summary>
    event Action? OnHide;

    /// <summary>Raised when the page can be shown.</summary>
    event Action? OnLoad;

    /// <summary>Raised with the reason if the popup cannot be shown.</summary>
    event Action<string>? OnError;

    /// <summary>Raised when the popup needs to be loaded and shown again.</summary>
    event Action? OnRequestedToBeProcessed;

    /// <summary>Raised when the popup waits for the game. Others may be shown meanwhile.</summary>
    event Action? OnProcessHalted;

    event Action<PopupAction>? OnExecuteAction;

    void Load();
    void Show();
    void Dispose();
}
