namespace Engine.Input;

/// <summary>The system's clipboard for text.</summary>
public interface IClipboard
{
    string Text { get; set; }
}

/// <summary>The keyboard layout of the system.</summary>
public interface IKeyboardLayout
{
    /// <summary>The label of the key at a place of the US layout: "," for M on a French keyboard.</summary>
    string NameOf(Key place);
}

/// <summary>Controls the system's input method, and the on-screen keyboard where there is one.</summary>
public interface ITextInputDevice
{
    void Start();

    /// <summary>Tells where the caret is, in pixels. The input method opens its window beside it.</summary>
    void Place(Rect caret);

    void Stop();
}
