namespace Game.Platform.Dialogs;

/// <summary>Draws dialogs over everything else. Buttons answer with their place from 0, the back key with -1.</summary>
public interface INativePopupHandler
{
    void ShowDialog(string title, string message, string yes, string no, Action<int> buttonCallback);
    void ShowMessage(string title, string message, string ok, Action<int> buttonCallback);
}
