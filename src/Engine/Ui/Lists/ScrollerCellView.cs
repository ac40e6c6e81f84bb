namespace Engine.Ui;

/// <summary>A cell of a recycling list, which is reused for different rows.</summary>
public partial class ScrollerCellView : UiBehaviour
{
    /// <summary>The length along the scrolling direction.</summary>
    [Field] public float Size { get; set; } = 100;

    /// <summary>The row that the cell shows, or -1.</summary>
    public int DataIndex { get; internal set; } = -1;

    /// <summary>The present or last content of the cell, for which it is preferred when it is reused.</summary>
    public virtual object? Shown => null;

    internal SceneObject? Template { get; set; }
}
