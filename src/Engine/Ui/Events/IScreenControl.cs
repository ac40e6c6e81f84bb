using Engine.Input;

namespace Engine.Ui;

/// <summary>An on-screen control for touch, which keys and mouse buttons can operate as well.</summary>
public interface IScreenControl
{
    /// <summary>Whether a mouse button presses the control itself; otherwise the click goes through to the element behind.</summary>
    bool Meets(MouseButton button);
}
