namespace Engine.Ui;

/// <summary>How large a canvas is in the world and where it stands.</summary>
public enum CanvasMode
{
    /// <summary>As high as its camera sees, ten world units unless the camera says otherwise, around the origin.</summary>
    Camera,

    /// <summary>One world unit for each pixel of the screen, with the screen's lower left corner in the origin.</summary>
    Pixels,

    /// <summary>Wherever its object stands, seen by all cameras.</summary>
    World,
}
