namespace Game.LiveOps.Pages;

/// <summary>One element of a page: a box, with what it shows or does and what lies in it.</summary>
public sealed class ObjectConfig
{
    /// <summary>The name of the element in the page; none for a text in one.</summary>
    public string? TagName { get; set; }

    public List<ComponentConfig> Components { get; } = [];

    /// <summary>The upper left corner, seen from that of the element around this one.</summary>
    public PositionConfig Position { get; } = new();
    public SizeConfig Size { get; } = new();
    public RotationConfig Rotation { get; } = new();

    public List<ObjectConfig> Objects { get; } = [];

    /// <summary>"middle" centres the element in the one around it.</summary>
    public string? VerticalAlign { get; set; }

    /// <summary>"center" centres the element in the one around it.</summary>
    public string? HorizontalAlign { get; set; }
}

/// <summary>How far an element is turned.</summary>
public sealed class RotationConfig
{
    /// <summary>Degrees against the clock.</summary>
    public float Z { get; set; }
}
