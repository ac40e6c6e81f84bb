namespace Engine.Ui;

/// <summary>Tells a recycling list what it shows.</summary>
public interface ICellSource
{
    int GetNumberOfCells(RecyclingScroller scroller);

    /// <summary>The length of a cell along the scrolling direction.</summary>
    float GetCellViewSize(RecyclingScroller scroller, int dataIndex);

    /// <summary>Takes a cell from <see cref="RecyclingScroller.GetCellView"/> and fills it completely.</summary>
    ScrollerCellView GetCellView(RecyclingScroller scroller, int dataIndex, int cellIndex);
}
