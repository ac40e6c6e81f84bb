namespace Game.LiveOps.Popups;

/// <summary>Drives one popup on the screen, and tells the scheduler how it fares.</summary>
public interface IPopupController
{
    IPopupData PopupData { get; }
    bool IsPopupVisible { get; }

    /// <summary><see cref="Load"/> has been called.</summary>
    bool IsAlreadyInitialized { get; }

    /// <summary>The page stands in the view.</summary>
    bool IsLoaded { get; }

    /// <summary>Seconds between the end of the page and <see cref="OnHide"/>.</summary>
    float DelayToClose { set; }

    /// <summary>Seconds between a call-to-action and <see cref="OnHide"/>.</summary>
    float DelayToCloseAfterCTA { set; }

    event Action? OnShow;

    /// <summary>The popup is over.</summary>
    event Action? OnHide;

    /// <summary>The page is ready to be shown.</summary>
    event Action? OnLoad;

    /// <summary>The popup cannot be shown, and why.</summary>
    event Action<string>? OnError;

    /// <summary>The popup wants to be loaded and shown once more.</summary>
    event Action? OnRequestedToBeProcessed;

    /// <summary>The popup waits for the game; others may come meanwhile.</summary>
    event Action? OnProcessHalted;

    event Action<PopupAction>? OnExecuteAction;

    void Load();
    void Show();
    void Dispose();
}
