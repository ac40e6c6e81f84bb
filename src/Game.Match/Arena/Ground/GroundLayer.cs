namespace Game.Match.Arena;

/// <summary>Layers of the ground from the lowest to the highest. Each covers those before it.</summary>
public enum GroundLayer
{
    /// <summary>Grass that differs from the meadow, or snow.</summary>
    Turf,

    /// <summary>Sand, mud, fields.</summary>
    Soil,

    /// <summary>Bare rock.</summary>
    Rock,

    /// <summary>The shaded floor of a forest.</summary>
    Forest,

    /// <summary>The dark soil below tall plants.</summary>
    Thicket,

    /// <summary>Trodden paths.</summary>
    Path,

    /// <summary>Paved ground.</summary>
    Paving,

    /// <summary>Water, and its replacements: ice and lava.</summary>
    Water,
}
