/*
 * Checks where layout groups put their children and how large they make them. The tests build a
 * small tree in code with the helpers at the end, run LayoutSystem.RebuildNow or a frame, and
 * compare sizes and corners. A group made by Group has its centre at the origin, so a 400 x 200
 * group reaches from -200 to 200 and from 100 down to -100.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class LayoutTests : RuntimeTest
{
    /// <summary>
    /// The padding is 10 left, 20 right, 10 top and 20 bottom, and the children with their gap are
    /// 40 + 20 + 60 = 120 wide. LowerRight thus starts at 200 - 20 - 120 = 60. MiddleCenter centres
    /// in the 370 units between the paddings: -190 + 125 = -65.
    /// </summary>
    [Theory]
    [InlineData(LayoutAlignment.UpperLeft, -190, 90)]
    [InlineData(LayoutAlignment.MiddleCenter, -65, 10)]
    [InlineData(LayoutAlignment.LowerRight, 60, -70)]
    public void ARowStandsWhereItsAlignmentSays(LayoutAlignment alignment, float left, float top)
    {
        var row = Group<HorizontalLayoutGroup>(400, 200);
        row.Padding = new Padding(10, 20, 10, 20);
        row.Spacing = 20;
        row.ChildAlignment = alignment;
        var first = Child(row, 40, 10);
        var second = Child(row, 60, 10);

        LayoutSystem.RebuildNow(row.RectTransform);

        Assert.Equal(new Vector2(left, top), UpperLeft(first));
        Assert.Equal(new Vector2(left + 60, top), UpperLeft(second));
    }

    /// <summary>
    /// The minimums add up to 100 and the preferred widths to 300. At 600 the spare 300 is split 1
    /// to 2, which gives 100 + 100 and 200 + 200.
    /// </summary>
    [Theory]
    [InlineData(100, 20, 80)] // less than the preferred widths: both shrink towards their minimum
    [InlineData(300, 100, 200)] // exactly the preferred widths
    [InlineData(600, 200, 400)] // the spare width is shared by flexibility
    public void ControlledChildrenShareTheRoom(float width, float first, float second)
    {
        var row = Group<HorizontalLayoutGroup>(width, 100);
        row.ChildControlWidth = true;
        var small = Wanting(row, 20, 100, 1);
        var large = Wanting(row, 80, 200, 2);

        LayoutSystem.RebuildNow(row.RectTransform);

        Assert.Equal(first, small.Size.X, 0.01f);
        Assert.Equal(second, large.Size.X, 0.01f);
    }

    [Fact]
    public void WhatIsInACellOfAGridKnowsTheCellsWidthAtOnce()
    {
        var grid = Group<GridLayoutGroup>(600, 200);
        grid.CellSize = new Vector2(200, 100);
        var cell = RectTransform.Create("cell", grid.Transform).AddComponent<HorizontalLayoutGroup>();
        // This size is out of date on purpose: the grid makes the cell 200 wide. Inner must be
        // centred at 100 in the same rebuild, where the old width would give 190.
        cell.RectTransform.SizeDelta = new Vector2(380, 132);
        cell.ChildAlignment = LayoutAlignment.MiddleCenter;
        var inner = Child(cell, 40, 10);

        LayoutSystem.RebuildNow(grid.RectTransform);

        Assert.Equal((200, 100), (cell.RectTransform.Size.X, inner.AnchoredPosition.X));
    }

    [Fact]
    public void AFitterGrowsWithNestedGroupsAndDyingChildrenTakeNoRoom()
    {
        var column = Group<VerticalLayoutGroup>(100, 100);
        column.ChildControlHeight = true;
        column.Spacing = 10;
        column.AddComponent<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        var inner = RectTransform.Create("inner", column.Transform).AddComponent<VerticalLayoutGroup>();
        Child(inner, 10, 40);
        var dying = Child(inner, 10, 60);
        Child(inner, 10, 5).SceneObject.SetActive(false);
        Wanting(column, 0, 0, 0).GetComponent<LayoutElement>()!.PreferredHeight = 25;

        Runtime.Frame(0.01);
        // The inner group wants 40 + 60, as the inactive child does not count. With the spacing of
        // 10 and the element's 25 that makes 135.
        Assert.Equal(135, column.RectTransform.Size.Y);

        // No frame runs between Destroy and the rebuild, so the dying child must be left out at
        // once: 40 + 10 + 25 = 75.
        dying.SceneObject.Destroy();
        LayoutSystem.RebuildNow(column.RectTransform);
        Assert.Equal(75, column.RectTransform.Size.Y);
    }

    /// <summary>
    /// In the flexible case three columns fit exactly, 3 * 100 + 2 * 10 = 320, and the count of 2
    /// has no effect. Three fixed rows for six cells give two columns.
    /// </summary>
    [Theory]
    [InlineData(GridConstraint.Flexible, 2, 320, 2, 1)]
    [InlineData(GridConstraint.FixedColumns, 2, 320, 0, 2)]
    [InlineData(GridConstraint.FixedRows, 3, 320, 0, 2)]
    public void AGridFillsRowsFirst(GridConstraint constraint, int count, float width, int column, int row)
    {
        var grid = Group<GridLayoutGroup>(width, 400);
        grid.Constraint = constraint;
        grid.ConstraintCount = count;
        grid.CellSize = new Vector2(100, 50);
        grid.Spacing = new Vector2(10, 5);
        var cells = Enumerable.Range(0, 6).Select(_ => Child(grid, 1, 1)).ToArray();

        LayoutSystem.RebuildNow(grid.RectTransform);

        // The flexible case looks at the last cell, column 2 of row 1, and the others at index 4,
        // which starts row 2 of two columns. Steps are cell plus spacing: 110 and 55.
        var offset = UpperLeft(cells[constraint == GridConstraint.Flexible ? 5 : 4]) - new Vector2(-width / 2, 200);
        Assert.Equal(new Vector2(column * 110, -row * 55), offset);
    }

    private static T Group<T>(float width, float height) where T : LayoutGroup, new()
    {
        var rect = RectTransform.Create("group");
        rect.SizeDelta = new Vector2(width, height);
        return rect.AddComponent<T>();
    }

    private static RectTransform Child(Component parent, float width, float height)
    {
        var child = RectTransform.Create("child", parent.Transform);
        child.SizeDelta = new Vector2(width, height);
        return child;
    }

    /// <summary>
    /// Adds a child whose wishes come from a LayoutElement. Its own 10 x 10 matches none of the
    /// expected widths, so a group that ignored the element would be noticed.
    /// </summary>
    private static RectTransform Wanting(Component parent, float min, float preferred, float flexible)
    {
        var child = Child(parent, 10, 10);
        var element = child.AddComponent<LayoutElement>();
        element.MinWidth = min;
        element.PreferredWidth = preferred;
        element.FlexibleWidth = flexible;
        return child;
    }

    /// <summary>
    /// Gives the corner in world coordinates, taken from index 1 of the four that GetWorldCorners
    /// fills in.
    /// </summary>
    private static Vector2 UpperLeft(RectTransform rect)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return new Vector2(corners[1].X, corners[1].Y);
    }
}
