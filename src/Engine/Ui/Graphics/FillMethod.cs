namespace Engine.Ui;

/// <summary>The way in which a filled image grows.</summary>
public enum FillMethod
{
    Horizontal,
    Vertical,

    /// <summary>Around the middle, from the top.</summary>
    Radial,
}
