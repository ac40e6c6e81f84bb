namespace Engine.Ui;

/// <summary>A cell of a recycling list; it shows many rows, one after the other.</summary>
public partial class ScrollerCellView : UiBehaviour
{
    [Field] private float _size = 100;

    /// <summary>The length along the scrolling direction.</summary>
    public float Size
    {
        get => _size;
        set => _size = value;
    }

    /// <summary>The row that the cell shows, or -1.</summary>
    public int DataIndex { get; internal set; } = -1;

    internal SceneObject? Template { get; set; }
}
