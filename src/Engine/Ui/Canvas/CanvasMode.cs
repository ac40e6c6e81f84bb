namespace Engine.Ui;

/// <summary>Determines the size and position of a canvas in the world.</summary>
public enum CanvasMode
{
    /// <summary>The canvas fills the view of its camera. Without settings it is ten world units high and centred on the origin.</summary>
    Camera,

    /// <summary>One world unit per pixel of the screen, with the screen's lower left corner at the origin.</summary>
    Pixels,

    /// <summary>The canvas stands at its object's place in the world, and all cameras see it.</summary>
    World,
}
