namespace Engine.Ui;

/// <summary>Gives texts in the player's language by their keys.</summary>
public interface ITextSource
{
    string Find(string key);
}
