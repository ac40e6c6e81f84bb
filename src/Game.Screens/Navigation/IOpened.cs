namespace Game.Screens.Navigation;

/// <summary>A part of a screen that unfolds over the rest of it. The back key closes this part first, and the screen only with the next press.</summary>
public interface IOpened
{
    bool IsOpen { get; }

    void Close();
}
