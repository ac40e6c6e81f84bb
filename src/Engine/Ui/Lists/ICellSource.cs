namespace Engine.Ui;

/// <summary>Provides the rows of a recycling list.</summary>
public interface ICellSource
{
    int GetNumberOfCells(RecyclingScroller scroller);

    /// <summary>The length of a cell along the scrolling direction.</summary>
    float GetCellViewSize(RecyclingScroller scroller, int dataIndex);

    /// <summary>Takes a cell from <see cref="RecyclingScroller.GetCellView"/> and sets all of its content.</summary>
    ScrollerCellView GetCellView(RecyclingScroller scroller, int dataIndex, int cellIndex);
}
