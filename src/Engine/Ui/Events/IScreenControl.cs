namespace Engine.Ui;

/// <summary>An on-screen control for fingers, which keys and the mouse's buttons play as well.</summary>
public interface IScreenControl
{
    /// <summary>The mouse presses the control itself. Else it points through it at what lies behind.</summary>
    bool MeetsMouse { get; }
}
