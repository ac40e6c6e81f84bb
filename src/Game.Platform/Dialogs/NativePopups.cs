using Engine.Input;

namespace Game.Platform.Dialogs;

/// <summary>Plain dialogs that work even if the game's own screens do not. The game continues behind them.</summary>
public static partial class NativePopups
{
    [Dependency] private static partial INativePopupHandler? NativePopupHandler { get; }
    [Dependency] private static partial OverlayPopupHandler OverlayPopupHandler { get; }
    [Dependency] private static partial IClipboard? Clipboard { get; }

    /// <summary>Whether a dialog covers the game's screens and receives the keyboard.</summary>
    public static bool IsOpen => OverlayPopupHandler.IsOpen;

    /// <summary>Shows a message with one button.</summary>
    public static void ShowMessage(string title, string message, string okButton, Action<NativeMessageResponse>? closeCallback = null) =>
        Handler.ShowMessage(title, message, okButton, Answer(closeCallback, static button =>
            button == NativePopup.BackKey ? NativeMessageResponse.Back : NativeMessageResponse.Ok));

    /// <summary>Shows a choice between two buttons.</summary>
    public static void ShowDialog(string title, string message, string yesButton, string noButton, Action<NativeDialogResponse>? closeCallback = null) =>
        Handler.ShowDialog(title, message, yesButton, noButton, Answer(closeCallback, static button => button switch
        {
            0 => NativeDialogResponse.Yes,
            NativePopup.BackKey => NativeDialogResponse.Back,
            _ => NativeDialogResponse.No,
        }));

    /// <summary>Opens a web page. If no browser can be started, a dialog shows the address, and offers to copy it.</summary>
    public static void ShowPage(string address)
    {
        if (!WebPage.Open(address))
            ShowDialog(Localize("web_page"), Localize("web_page_elsewhere", address), Localize("web_page_copy"), Localize("close"), Copy);

        void Copy(NativeDialogResponse response)
        {
            if (response == NativeDialogResponse.Yes && Clipboard is { } clipboard)
                clipboard.Text = address;
        }
    }

    private static INativePopupHandler Handler =>
        NativePopupHandler ?? OverlayPopupHandler;

    /// <summary>Moves the callback to the main thread, because handlers may call it on any thread.</summary>
    private static Action<int> Answer<T>(Action<T>? callback, Func<int, T> meaning)
    {
        var runtime = Runtime.Current;
        return button => runtime.Post(() => callback?.Invoke(meaning(button)));
    }
}
