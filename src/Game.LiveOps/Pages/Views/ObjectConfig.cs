namespace Game.LiveOps.Pages;

/// <summary>An element of a page, with its components and child elements.</summary>
public sealed class ObjectConfig
{
    /// <summary>The element's tag name; null for a text.</summary>
    public string? TagName { get; set; }

    public List<ComponentConfig> Components { get; } = [];

    /// <summary>The upper left corner, relative to the parent's.</summary>
    public PositionConfig Position { get; } = new();
    public SizeConfig Size { get; } = new();
    public RotationConfig Rotation { get; } = new();

    public List<ObjectConfig> Objects { get; } = [];

    /// <summary>"middle" centres the element vertically in its parent.</summary>
    public string? VerticalAlign { get; set; }

    /// <summary>"center" centres the element horizontally in its parent.</summary>
    public string? HorizontalAlign { get; set; }
}

/// <summary>The rotation of an element.</summary>
public sealed class RotationConfig
{
    /// <summary>Counter-clockwise, in degrees.</summary>
    public float Z { get; set; }
}
