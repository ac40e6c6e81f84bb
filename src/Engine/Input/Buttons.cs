namespace Engine.Input;

public enum MouseButton
{
    Left,
    Right,
    Middle,
}

/// <summary>What is printed on the buttons of a gamepad.</summary>
public enum GamepadLabels
{
    /// <summary>A is the lowest of the four letters.</summary>
    Letters,

    /// <summary>A cross, a circle, a square and a triangle.</summary>
    Shapes,

    /// <summary>B is the lowest of the four letters.</summary>
    SwappedLetters,
}

/// <summary>A button by its place on a gamepad; South is the lowest of the four at the right.</summary>
public enum GamepadButton
{
    None,
    South, East, West, North,
    LeftShoulder, RightShoulder, LeftTrigger, RightTrigger,
    Up, Down, Left, Right,
    Start, Back,
}
