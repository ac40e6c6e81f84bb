namespace Vrel.Modules;

/// <summary>What a plain dialog says and asks.</summary>
internal sealed record NativePopup(string Title, string Message, IReadOnlyList<string> Buttons, Action<int> Callback);
