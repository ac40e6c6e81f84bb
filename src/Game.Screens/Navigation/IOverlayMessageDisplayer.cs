using Game.Screens.Widgets;

namespace Game.Screens.Navigation;

/// <summary>Shows short messages on top of all screens.</summary>
public interface IOverlayMessageDisplayer
{
    void ShowMessage(string messageKey, ToastMessageType type);
    void ShowLocalizedMessage(string message, ToastMessageType type);
}
