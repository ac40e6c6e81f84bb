namespace Game.Screens.Navigation;

/// <summary>A part of a screen that opens upon the rest of it. The back key closes it, and the screen only after that.</summary>
public interface IOpened
{
    bool IsOpen { get; }

    void Close();
}
