namespace Game.Platform.Dialogs;

/// <summary>How a choice was closed.</summary>
public enum NativeDialogResponse { No = 0, Yes = 1, Back = 2 }
