namespace Engine.Input;

/// <summary>The text that the system's copy and paste share.</summary>
public interface IClipboard
{
    string Text { get; set; }
}
