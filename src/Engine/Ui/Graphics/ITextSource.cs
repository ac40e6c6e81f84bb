namespace Engine.Ui;

/// <summary>Provides texts in the player's language by their keys.</summary>
public interface ITextSource
{
    /// <summary>Raised when the texts of keys may have changed.</summary>
    event Action Changed;

    /// <summary>Shows the text of a key on a label.</summary>
    void Show(string key, Text label);

    /// <summary>Formats a number, a time or another value in the player's language.</summary>
    /// <param name="format">The format that the template gives after the colon: "{Price:compact}".</param>
    string Write(object value, string? format) => ValueTexts.Write(value, format);
}
