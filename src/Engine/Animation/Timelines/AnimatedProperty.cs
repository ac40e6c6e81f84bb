namespace Engine.Animation;

/// <summary>What of an object a property track changes.</summary>
public enum AnimatedProperty
{
    Position,

    /// <summary>Degrees about X, Y and Z.</summary>
    Rotation,
    Scale,

    /// <summary>The place of a canvas element relative to its anchors.</summary>
    AnchoredPosition,
    SizeDelta,

    /// <summary>The opacity of a canvas group, or else of a graphic.</summary>
    Alpha,

    /// <summary>Red, green and blue of a graphic, whose opacity stays.</summary>
    Color,

    /// <summary>How much of a picture shows that is <see cref="Ui.ImageKind.Filled"/>.</summary>
    Fill,
}
