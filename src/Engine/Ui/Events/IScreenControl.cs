using Engine.Input;

namespace Engine.Ui;

/// <summary>An on-screen control for fingers, which keys and the mouse's buttons play as well.</summary>
public interface IScreenControl
{
    /// <summary>A button of the mouse presses the control itself. Else it points through it at what lies behind.</summary>
    bool Meets(MouseButton button);
}
