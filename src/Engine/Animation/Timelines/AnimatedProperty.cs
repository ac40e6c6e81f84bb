namespace Engine.Animation;

/// <summary>The property of an object that a property track changes.</summary>
public enum AnimatedProperty
{
    Position,

    /// <summary>Degrees about X, Y and Z.</summary>
    Rotation,
    Scale,

    /// <summary>The position of a canvas element relative to its anchors.</summary>
    AnchoredPosition,
    SizeDelta,

    /// <summary>The opacity of a canvas group, or of a graphic without one.</summary>
    Alpha,

    /// <summary>Red, green and blue of a graphic; its opacity does not change.</summary>
    Color,

    /// <summary>The visible share of a picture that is <see cref="Ui.ImageKind.Filled"/>.</summary>
    Fill,
}
