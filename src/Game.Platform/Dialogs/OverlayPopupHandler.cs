/*
 * Turns both kinds of request into a NativePopup, queues it, and shows it in a copy of the
 * NativePopupView template. The action passed to the view calls ShowNext again on closing, which
 * keeps the queue moving.
 */
namespace Game.Platform.Dialogs;

/// <summary>Shows dialogs as an overlay of the game. Further dialogs wait until the open one is closed.</summary>
internal sealed partial class OverlayPopupHandler : INativePopupHandler
{
    [Dependency] private partial AssetDatabase Assets { get; }

    private readonly Queue<NativePopup> _waiting = new();
    private NativePopupView? _open;

    public bool IsOpen => _open.Exists();

    public void ShowDialog(string title, string message, string yes, string no, Action<int> buttonCallback) =>
        Show(new NativePopup(title, message, [yes, no], buttonCallback));

    public void ShowMessage(string title, string message, string ok, Action<int> buttonCallback) =>
        Show(new NativePopup(title, message, [ok], buttonCallback));

    private void Show(NativePopup popup)
    {
        // Queued even when nothing is open, so that dialogs take one path and appear in the order
        // of the requests.
        _waiting.Enqueue(popup);
        ShowNext();
    }

    private void ShowNext()
    {
        if (_open.Exists() || !_waiting.TryDequeue(out var popup))
            return;

        var template = Assets.Load<NativePopupView>();
        if (!template.Exists())
        {
            Log.Error($"There is no template for the message \"{popup.Title}\".");
            return;
        }

        var shown = template.SceneObject.Instantiate();
        shown.KeepAcrossScenes();
        _open = shown.GetComponent<NativePopupView>()!;
        _open.Show(popup, () =>
        {
            // Forgotten before ShowNext, whose check would hold back the next dialog if the closed
            // view still existed.
            _open = null;
            ShowNext();
        });
    }
}
