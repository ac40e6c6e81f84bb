namespace Engine.Input;

/// <summary>The text that the system's copy and paste share.</summary>
public interface IClipboard
{
    string Text { get; set; }
}

/// <summary>Knows what is written on the keys.</summary>
public interface IKeyboardLayout
{
    /// <summary>What is written on the key at a place of the common layout: "," for M on a French keyboard.</summary>
    string NameOf(Key place);
}

/// <summary>Switches the system's input method, and the on-screen keyboard where there is one.</summary>
public interface ITextInputDevice
{
    /// <summary>Text arrives from now on; the method's window opens beside the given place, in pixels.</summary>
    void Start(Rect caret);
    void Stop();
}
