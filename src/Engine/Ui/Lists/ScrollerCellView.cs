namespace Engine.Ui;

/// <summary>A cell of a recycling list; it shows many rows, one after the other.</summary>
public partial class ScrollerCellView : UiBehaviour
{
    /// <summary>The length along the scrolling direction.</summary>
    [Field] public float Size { get; set; } = 100;

    /// <summary>The row that the cell shows, or -1.</summary>
    public int DataIndex { get; internal set; } = -1;

    /// <summary>What the cell shows, or showed last; it is the first choice for that.</summary>
    public virtual object? Shown => null;

    internal SceneObject? Template { get; set; }
}
