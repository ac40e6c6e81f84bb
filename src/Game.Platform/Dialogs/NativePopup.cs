namespace Game.Platform.Dialogs;

/// <summary>The texts and the callback of a plain dialog.</summary>
internal sealed record NativePopup(string Title, string Message, IReadOnlyList<string> Buttons, Action<int> Callback)
{
    /// <summary>The value for the back key, where buttons are numbered from 0.</summary>
    public const int BackKey = -1;
}
