namespace Game.Platform.Dialogs;

/// <summary>What a plain dialog says and asks.</summary>
internal sealed record NativePopup(string Title, string Message, IReadOnlyList<string> Buttons, Action<int> Callback)
{
    /// <summary>The answer of the back key, where buttons answer with their place.</summary>
    public const int BackKey = -1;
}
