namespace Engine.Input;

/// <summary>Switches the system's input method, and the on-screen keyboard where there is one.</summary>
public interface ITextInputDevice
{
    /// <summary>Text arrives from now on; the method's window opens beside the given place, in pixels.</summary>
    void Start(Rect caret);
    void Stop();
}
