namespace Game.Platform.Dialogs;

/// <summary>Shows dialogs on top of everything else. The callback receives the index of the button, from 0, or -1 for the back key.</summary>
public interface INativePopupHandler
{
    void ShowDialog(string title, string message, string yes, string no, Action<int> buttonCallback);
    void ShowMessage(string title, string message, string ok, Action<int> buttonCallback);
}
