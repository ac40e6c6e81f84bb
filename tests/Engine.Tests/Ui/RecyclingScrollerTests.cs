/*
 * Drives a scrolling list that creates cells only for the rows near its window. The test class is
 * itself the list's ICellSource: setting Source or reloading makes the list ask it for the number
 * of rows, their sizes and their cells. The tests change _count and _failing between reloads and
 * read back the active rows. Rows are 90 high with gaps of 10, so row i begins at 20 + 100 * i in
 * a window of 500.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class RecyclingScrollerTests : RuntimeTest, ICellSource
{
    private readonly RecyclingScroller _list;
    private readonly ScrollerCellView _template = SceneObject.CreateTemplate("Cell").AddComponent<ScrollerCellView>();
    private int _count = 100;
    /// <summary>
    /// The highest number of children the content has had when a cell was handed out; it shows
    /// whether cells are used again or made anew.
    /// </summary>
    private int _made;
    private int _failing = -1;

    public RecyclingScrollerTests()
    {
        var view = RectTransform.Create("View");
        view.SizeDelta = new Vector2(300, 500);
        view.AddComponent<ScrollRect>().Content = RectTransform.Create("Content", view);
        _template.AddComponent<RectTransform>();
        _list = view.AddComponent<RecyclingScroller>();
        _list.Spacing = 10;
        _list.Padding = new Padding(5, 5, 20, 40);
    }

    [Fact]
    public void OnlyCellsNearTheWindowExistAndAreUsedAgain()
    {
        _list.Source = this;
        // Row 4 begins at 420 and row 5 at 520, which is below the window.
        Assert.Equal([0, 1, 2, 3, 4], Rows());
        Assert.Equal(20 + 100 * 90 + 99 * 10 + 40, _list.ContentLength);

        for (var position = 0; position < 9000; position += 37)
            _list.ScrollPosition = position;

        Assert.InRange(_made, 5, 7);
        Assert.Equal(Enumerable.Range(_list.StartDataIndex, _list.EndDataIndex - _list.StartDataIndex + 1), Rows());
        var cell = _list.GetCellViewAtDataIndex(90)!.RectTransform;
        // The width is that of the view without the padding at both sides: 300 - 5 - 5.
        Assert.Equal(new Vector2(290, 90), cell.Size);
        Assert.Equal(-20 - 90 * 100, cell.OffsetMax.Y, 0.01f);
    }

    [Fact]
    public void ReloadingKeepsThePlaceOrGoesToOne()
    {
        _list.Source = this;
        _list.ScrollPosition = 4000;
        _count = 60;
        _list.ReloadDataWithoutScroll();
        // With 60 rows the content is 6050 long, so 4000 can still be reached. With 10 rows it is
        // 1050 long, and the position has to fall back to the end.
        Assert.Equal(4000, _list.ScrollPosition);
        _count = 10;
        _list.ReloadDataWithoutScroll();
        Assert.Equal(_list.ScrollSize, _list.ScrollPosition);
        _list.ReloadData(0.5f);
        Assert.Equal(_list.ScrollSize / 2, _list.ScrollPosition, 0.01f);
        _count = 0;
        _list.ReloadData();
        Assert.Empty(_list.ActiveCellViews);
    }

    [Fact]
    public void ARowThatFailsDoesNotEndTheList()
    {
        _failing = 2;
        // Setting the source loads the rows at once, so the exception comes out of the setter. The
        // source stays set, and a plain reload is enough afterwards.
        Assert.Throws<InvalidOperationException>(() => _list.Source = this);
        _failing = -1;
        _list.ReloadData();
        Assert.Equal([0, 1, 2, 3, 4], Rows());
    }

    [Fact]
    public void AnEndlessWindowMakesEveryCellOnce()
    {
        _list.Source = this;
        var size = _list.RectTransform.SizeDelta;
        _list.ClearAll();
        _list.RectTransform.SizeDelta = size with { Y = float.MaxValue };
        _list.ReloadDataWithoutScroll();
        Assert.Equal(Enumerable.Range(0, 100), Rows());

        _list.RectTransform.SizeDelta = size;
        _list.ReloadDataWithoutScroll();
        Assert.Equal([0, 1, 2, 3, 4], Rows());
        // Going back to the small window must not have added cells beyond the 100 that the endless
        // one needed.
        Assert.Equal(100, _made);
    }

    [Fact]
    public void AJumpEasesToTheRowAndThenTells()
    {
        _list.Source = this;
        var ended = false;
        _list.JumpToDataIndex(50, ease: Ease.OutCubic, duration: 0.5f, completed: () => ended = true);
        Frames(15);
        // Row 50 begins at 5020, so the list has to be under way but not there yet.
        Assert.InRange(_list.ScrollPosition, 1000, 4990);
        Assert.False(ended);
        Frames(20);
        Assert.True(ended);
        Assert.Equal(50, _list.GetCellIndexAt(_list.ScrollPosition + 11));
        _list.JumpToDataIndex(99, scrollerOffset: 1, cellOffset: 1);
        // No frame has passed since the jump, so a jump without a duration must take effect at
        // once.
        Assert.Equal(99, _list.EndDataIndex);
    }

    public int GetNumberOfCells(RecyclingScroller scroller) => _count;
    public float GetCellViewSize(RecyclingScroller scroller, int dataIndex) => 90;

    public ScrollerCellView GetCellView(RecyclingScroller scroller, int dataIndex, int cellIndex)
    {
        if (dataIndex == _failing)
            throw new InvalidOperationException();

        // The list supplies the cell, either a used one or a new one made from the template, so
        // children are counted only after this call.
        var cell = scroller.GetCellView(_template);
        _made = Math.Max(_made, scroller.Content.ChildCount);
        return cell;
    }

    private IEnumerable<int> Rows() => _list.ActiveCellViews.Select(cell => cell.DataIndex);
}
