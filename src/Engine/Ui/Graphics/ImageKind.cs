namespace Engine.Ui;

/// <summary>How a picture fills its rectangle.</summary>
public enum ImageKind
{
    /// <summary>Stretched as a whole.</summary>
    Simple,

    /// <summary>Corners keep their size, while edges and the centre are stretched.</summary>
    Sliced,

    /// <summary>Repeated at its natural size.</summary>
    Tiled,

    /// <summary>Only the share given by the fill amount is visible.</summary>
    Filled,
}

/// <summary>The direction in which a filled image grows.</summary>
public enum FillMethod
{
    Horizontal,
    Vertical,

    /// <summary>Around the centre, starting at the top.</summary>
    Radial,
}
