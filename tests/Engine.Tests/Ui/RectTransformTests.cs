/*
 * Checks how a rectangle's size and place follow from its parent, anchors, offsets and pivot. Each
 * test builds a small tree, changes one side of that relation and reads the other. The expected
 * numbers rest on parents whose pivot is their centre, so one of 400 by 200 reaches from (-200,
 * -100) to (200, 100).
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class RectTransformTests : RuntimeTest
{
    [Fact]
    public void AnchorsAndOffsetsFollowTheParentAsItGrows()
    {
        var parent = RectTransform.Create("parent");
        parent.SizeDelta = new Vector2(400, 200);
        var child = RectTransform.Create("child", parent);
        child.AnchorMin = new Vector2(0, 1);
        child.AnchorMax = new Vector2(1, 1);
        child.Pivot = new Vector2(0.5f, 1);
        child.OffsetMin = new Vector2(10, -60);
        child.OffsetMax = new Vector2(-30, -10);

        // The anchors span the parent's width, so the width is 400 - 10 - 30 = 360; they meet in
        // height, so the offsets alone give -10 + 60 = 50.
        Assert.Equal(new Vector2(360, 50), child.Size);

        parent.SizeDelta = new Vector2(1000, 300);
        Span<Vector3> corners = stackalloc Vector3[4];
        child.GetWorldCorners(corners);

        Assert.Equal(new Vector2(960, 50), child.Size);
        // Corners run from the lower left over the upper left to the lower right. The parent's top
        // is now at 150, which puts the child between 90 and 140.
        Assert.Equal([new(-490, 90, 0), new(-490, 140, 0), new(470, 140, 0), new(470, 90, 0)], corners.ToArray());
        Assert.Equal(new Vector2(10, -60), child.OffsetMin);
    }

    [Fact]
    public void APositionSetFromOutsideBecomesTheAnchoredPosition()
    {
        var parent = RectTransform.Create("parent");
        parent.SizeDelta = new Vector2(400, 200);
        var child = RectTransform.Create("child", parent);
        child.AnchorMin = child.AnchorMax = Vector2.Zero;

        child.Position = new Vector3(50, 0, 0);

        // The anchor is the parent's lower left corner at (-200, -100), and the anchored position
        // is measured from there.
        Assert.Equal(new Vector2(250, 100), child.AnchoredPosition);
    }

    [Fact]
    public void TheLargestSizePassesWithoutATrace()
    {
        var parent = RectTransform.Create("parent");
        var child = RectTransform.Create("child", parent);
        child.Stretch(left: 5, top: 7);
        parent.SizeDelta = new Vector2(100, float.MaxValue);
        parent.SizeDelta = new Vector2(100, 300);

        // At float.MaxValue an offset of 7 is lost in rounding, so a size carried on from the step
        // before would be wrong here.
        Assert.Equal(new Vector2(95, 293), child.Size);
        Assert.Equal(new Vector3(2.5f, -3.5f, 0), child.Position);
    }

    [Fact]
    public void ReparentingKeepsEitherTheWorldPoseOrTheLayout()
    {
        var near = RectTransform.Create("near");
        var far = RectTransform.Create("far");
        far.Position = new Vector3(1000, 0, 0);
        var child = RectTransform.Create("child", near);
        child.AnchoredPosition = new Vector2(20, 30);

        child.SetParent(far);
        Assert.Equal(new Vector3(20, 30, 0), child.Position);

        // This move keeps the world pose too, so the anchored position is (20, 30) again before
        // the layout is carried over to the parent at 1000.
        child.SetParent(near);
        child.SetParent(far, keepWorldPose: false);
        Assert.Equal(new Vector3(1020, 30, 0), child.Position);
    }
}
