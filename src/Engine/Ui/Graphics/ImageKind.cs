namespace Engine.Ui;

/// <summary>How a picture fills its rectangle.</summary>
public enum ImageKind
{
    /// <summary>Stretched as a whole.</summary>
    Simple,

    /// <summary>Corners keep their size; edges and the middle stretch.</summary>
    Sliced,

    /// <summary>Repeated at its natural size.</summary>
    Tiled,

    /// <summary>Only the part that the fill amount says.</summary>
    Filled,
}

/// <summary>The way in which a filled image grows.</summary>
public enum FillMethod
{
    Horizontal,
    Vertical,

    /// <summary>Around the middle, from the top.</summary>
    Radial,
}
