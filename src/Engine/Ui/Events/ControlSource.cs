namespace Engine.Ui;

/// <summary>The inputs that operate an on-screen control on a desktop.</summary>
public enum ControlSource
{
    /// <summary>Only buttons and keys; the control is tapped, or aimed with the mouse while it is held.</summary>
    Button,

    /// <summary>W A S D, the arrow keys and the left stick.</summary>
    Move,

    /// <summary>The mouse, relative to the aiming point, and the right stick.</summary>
    Aim,
}
