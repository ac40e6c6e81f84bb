namespace Engine.Ui;

/// <summary>Which way of steering on a desktop plays an on-screen control.</summary>
public enum ControlSource
{
    /// <summary>Buttons and keys only; the control is tapped, or aimed with the mouse while it is held.</summary>
    Button,

    /// <summary>W A S D, the arrow keys and the left stick.</summary>
    Move,

    /// <summary>The mouse, seen from the aiming point, and the right stick.</summary>
    Aim,
}
