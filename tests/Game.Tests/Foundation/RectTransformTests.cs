/*
 * Covers the helpers for layout, visibility and text on top of the engine's UI. Positions and
 * sizes are read straight after each change, without a frame in between, so the helpers have to
 * take effect at once.
 */
using System.Numerics;
using Engine;
using Engine.Rendering;
using Engine.Ui;
using Game.Foundation;

namespace Game.Tests.Foundation;

public sealed class RectTransformTests : RuntimeTest
{
    /// <summary>The window may have changed its size since the last question.</summary>
    [Fact]
    public void Visibility_follows_the_size_of_the_window()
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        (camera.Orthographic, camera.OrthographicSize) = (true, 5);
        var element = RectTransform.Create("Element");
        element.SizeDelta = Vector2.One;
        element.Position = new Vector3(7, 0, 10);

        var screen = Runtime.Get<Screen>();
        // The camera shows 5 units up and down, and 5 * 1600 / 800 = 10 to each side, so the
        // element at 7 is visible. In a square window only 5 remain.
        screen.Resize(1600, 800);
        Assert.True(element.IsVisibleFrom(camera));
        screen.Resize(800, 800);
        Assert.False(element.IsVisibleFrom(camera));
        screen.Resize(1600, 800);
        Assert.True(element.IsVisibleFrom(camera));
    }

    [Fact]
    public void Edges_are_set_from_the_parents_edges()
    {
        var parent = RectTransform.Create("Parent");
        parent.SizeDelta = new Vector2(200);
        var child = RectTransform.Create("Child", parent);
        child.Stretch();
        // The child covers its parent exactly, and shared edges do not count as contained.
        Assert.False(parent.Contains(child));

        child.SetLeft(10);
        child.SetTop(20);
        child.SetBottom(30);
        // 200 - 10 = 190 wide and 200 - 20 - 30 = 150 high. The distance from the top becomes a
        // negative OffsetMax.
        Assert.Equal(new Vector2(190, 150), child.Size);
        Assert.Equal((new Vector2(10, 30), new Vector2(0, -20)), (child.OffsetMin, child.OffsetMax));

        // The right edge still touched the parent's; one unit inwards is enough.
        child.OffsetMax = new Vector2(-1, -20);
        Assert.True(parent.Contains(child));
        Assert.False(child.Contains(parent));

        var copy = RectTransform.Create("Copy", parent);
        copy.Copy(child);
        Assert.Equal((child.LocalPosition, child.Size), (copy.LocalPosition, copy.Size));

        parent.DestroyChildren();
        Assert.Equal(0, parent.ChildCount);
    }

    [Fact]
    public void A_text_takes_over_only_what_was_asked_for()
    {
        var from = RectTransform.Create("From").AddComponent<Text>();
        (from.Value, from.Color, from.FontSize, from.LineSpacing) = ("new", Color.Black, 12, 2);
        from.Look = new TextLook { Shadow = Color.Black, OutlineWidth = 1 };
        var to = RectTransform.Create("To").AddComponent<Text>();
        var size = to.FontSize;
        to.Copy(from);
        Assert.Equal(("new", Color.White, size), (to.Value, to.Color, to.FontSize));

        // Font brings the size but not the line spacing, and Shadow leaves the outline alone.
        to.Copy(from, TextExtensions.CopyOptions.Font | TextExtensions.CopyOptions.Shadow);
        Assert.Equal((12, 1, 0, Color.Black), (to.FontSize, to.LineSpacing, to.Look.OutlineWidth, to.Look.Shadow));

        // Alpha is limited to 1.
        to.SetAlpha(3);
        Assert.Equal(1, to.Color.A);
    }
}
