namespace Engine.Ui;

/// <summary>Gives texts in the player's language by their keys.</summary>
public interface ITextSource
{
    /// <summary>Raised when keys may stand for other texts than before.</summary>
    event Action Changed;

    /// <summary>Puts the text of a key on a label.</summary>
    void Show(string key, Text label);

    /// <summary>Writes a number, a time or another value as the player's language does.</summary>
    /// <param name="format">What the template asks for after the colon: "{Price:compact}".</param>
    string Write(object value, string? format) => ValueTexts.Write(value, format);
}
