namespace Engine.Ui;

/// <summary>Gives texts in the player's language by their keys.</summary>
public interface ITextSource
{
    /// <summary>Raised when keys may stand for other texts than before.</summary>
    event Action Changed;

    /// <summary>Puts the text of a key on a label.</summary>
    void Show(string key, Text label);
}
