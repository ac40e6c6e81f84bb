namespace Engine.Rendering;

/// <summary>What a shape on the ground is made of.</summary>
public enum GroundLayer
{
    Path,
    Water,

    /// <summary>The dark soil below tall plants.</summary>
    Thicket,

    /// <summary>The shaded floor of a forest.</summary>
    Forest,
}
