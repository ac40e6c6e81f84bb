/*
 * Checks helpers for elements on the screen: visibility to a camera, edges and containment,
 * copying of texts, and scrolling to a child. Each test builds its own small tree of elements and
 * compares positions or sizes that can be worked out by hand. Only visibility depends on the
 * window, and only scrolling needs frames to pass.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Objects;
using Game.Platform.Ui;
using Game.Testing;

namespace Game.Platform.Tests.Ui;

public sealed class RectTransformTests : RuntimeTest
{
    /// <summary>The window's size may have changed since the last call.</summary>
    [Fact]
    public void Visibility_follows_the_size_of_the_window()
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        (camera.Orthographic, camera.OrthographicSize) = (true, 5);
        var element = RectTransform.Create("Element");
        element.SizeDelta = Vector2.One;
        // The camera sees 5 units up and down, and as many sideways as the window's shape allows.
        // At 1600 by 800 that is 10, which includes x = 7; at 800 by 800 it is 5, and the element,
        // from 6.5 to 7.5, is outside.
        element.Position = new Vector3(7, 0, 10);

        var screen = Runtime.Get<Screen>();
        screen.Resize(1600, 800);
        Assert.True(element.IsVisibleFrom(camera));
        screen.Resize(800, 800);
        Assert.False(element.IsVisibleFrom(camera));
        // Back to the first size, so an answer kept from the narrow window would show up.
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
        // The child now covers its parent exactly, and shared edges do not count as contained.
        Assert.False(parent.Contains(child));

        child.SetLeft(10);
        child.SetTop(20);
        child.SetBottom(30);
        // 200 - 10 in width and 200 - 20 - 30 in height; the right edge was not touched.
        Assert.Equal(new Vector2(190, 150), child.Size);
        // The top inset is negative in OffsetMax, because offsets point up and right from the
        // anchors.
        Assert.Equal((new Vector2(10, 30), new Vector2(0, -20)), (child.OffsetMin, child.OffsetMax));

        // Moves the right edge in by 1, the last one that still lay on the parent's.
        child.OffsetMax = new Vector2(-1, -20);
        Assert.True(parent.Contains(child));
        Assert.False(child.Contains(parent));

        var copy = RectTransform.Create("Copy", parent);
        copy.Copy(child);
        Assert.Equal((child.LocalPosition, child.Size), (copy.LocalPosition, copy.Size));

        parent.DestroyChildren();
        // Both children are gone at once, without a frame in between.
        Assert.Equal(0, parent.ChildCount);
    }

    [Fact]
    public void A_text_takes_over_only_what_was_asked_for()
    {
        var from = RectTransform.Create("From").AddComponent<Text>();
        (from.Value, from.Color, from.FontSize, from.FontStyle, from.LineSpacing) = ("new", Color.Black, 12, FontStyle.Bold | FontStyle.Italic, 2);
        from.AddComponent<Shadow>().EffectDistance = new Vector2(3);
        var to = RectTransform.Create("To").AddComponent<Text>();
        var size = to.FontSize;
        to.Copy(from);
        // Without options only the words are taken; colour and size stay as they were.
        Assert.Equal(("new", Color.White, size), (to.Value, to.Color, to.FontSize));

        to.Copy(from, TextExtensions.CopyOptions.Font | TextExtensions.CopyOptions.Shadow);
        // The line spacing is no part of the Font option and remains 1 instead of 2.
        Assert.Equal((12, FontStyle.Bold | FontStyle.Italic, 1), (to.FontSize, to.FontStyle, to.LineSpacing));

        // The target had no shadow of its own, so copying has to add one.
        Assert.Equal(new Vector2(3), to.GetComponent<Shadow>()!.EffectDistance);

        // An alpha above 1 is held at 1.
        to.SetAlpha(3);
        Assert.Equal(1, to.Color.A);
    }

    [Fact]
    public void A_list_scrolls_until_the_wanted_child_shows()
    {
        var list = RectTransform.Create("List");
        var content = Below("Content", list, 0, 1000);
        var child = Below("Child", content, 600, 50);
        (list.Pivot, list.SizeDelta) = (new Vector2(0, 1), new Vector2(200, 300));
        var scroll = list.AddComponent<ScrollRect>();
        scroll.Content = content;
        // The list shows the top 300 units, while the child's centre is at 600 + 25 = 625.
        Assert.False(list.Rect.Contains(InList()));

        var completed = 0;
        scroll.BringChildIntoView(child, forceUpdateRectTransforms: true, duration: 0.2f, () => completed++);
        // Five frames are too few for the 0.2 s, so the callback must not have come yet.
        Frames(5);
        Assert.Equal(0, completed);
        Frames(20);
        Assert.Equal(1, completed);
        Assert.True(list.Rect.Contains(InList()));

        // Goes through world space to give the child's centre in the list's own coordinates. It is
        // worked out anew at each call and so follows the moving content.
        Vector2 InList() => list.InverseTransformPoint(child.TransformPoint(new Vector3(child.Rect.Center, 0))).AsVector2();
    }

    /// <summary>
    /// Pivot and anchors are at the top left, so top counts downwards from the parent's upper edge
    /// and becomes a negative y.
    /// </summary>
    private static RectTransform Below(string name, RectTransform parent, float top, float height)
    {
        var element = RectTransform.Create(name, parent);
        (element.Pivot, element.AnchorMin, element.AnchorMax) = (new Vector2(0, 1), new Vector2(0, 1), new Vector2(0, 1));
        (element.SizeDelta, element.AnchoredPosition) = (new Vector2(200, height), new Vector2(0, -top));
        return element;
    }
}
