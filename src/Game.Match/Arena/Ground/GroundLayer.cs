namespace Game.Match.Arena;

/// <summary>What lies on the ground, from the lowest to the highest: each covers those before it.</summary>
public enum GroundLayer
{
    /// <summary>Other grass than that of the meadows, or snow.</summary>
    Turf,

    /// <summary>Sand, mud, fields.</summary>
    Soil,

    /// <summary>Bare rock.</summary>
    Rock,

    /// <summary>The shaded floor of a forest.</summary>
    Forest,

    /// <summary>The dark soil below tall plants.</summary>
    Thicket,

    /// <summary>Trodden ways.</summary>
    Path,

    /// <summary>Laid stones.</summary>
    Paving,

    /// <summary>Water, and what takes its place: ice, lava.</summary>
    Water,
}
