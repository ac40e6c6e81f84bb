namespace Engine.Ui;

/// <summary>How all letters of a text are written, whatever its tags say.</summary>
[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
    BoldAndItalic = Bold | Italic,
}
