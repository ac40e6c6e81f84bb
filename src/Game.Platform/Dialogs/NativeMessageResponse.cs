namespace Game.Platform.Dialogs;

/// <summary>How a message was closed.</summary>
public enum NativeMessageResponse { Ok = 0, Back = 1 }
