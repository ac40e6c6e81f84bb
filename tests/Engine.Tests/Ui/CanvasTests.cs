/*
 * Checks the size of a canvas in windows of several shapes, and how many batches its graphics
 * need. The tests change a canvas or its children, run frames so that layout and drawing take
 * place, and then read the size, the corners or BatchCount. Children are drawn in sibling order,
 * so the expected counts depend on the order in which Add appends them.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class CanvasTests : RuntimeTest
{
    /// <summary>
    /// The canvas keeps the window's shape. At 1920 by 1080 the width of 2202 decides: 2202 * 1080
    /// / 1920 = 1238.625. At 2400 by 1000 the height of 1125 does: 1125 * 2.4 = 2700. A least width
    /// of 1300 changes nothing in the wide window but decides in the tall one: 1300 * 1280 / 720 =
    /// 2311.111. In camera mode the world height is 10, so half the width is 5 * 1920 / 1080 =
    /// 8.8889.
    /// </summary>
    [Theory]
    [InlineData(CanvasMode.Camera, 1920, 1080, 2202, 1238.625f, -8.8889f, -5, 8.8889f, 5)]
    [InlineData(CanvasMode.Camera, 2400, 1000, 2700, 1125, -12, -5, 12, 5)]
    [InlineData(CanvasMode.Pixels, 1920, 1080, 2202, 1238.625f, 0, 0, 1920, 1080)]
    [InlineData(CanvasMode.Camera, 1920, 1080, 2202, 1238.625f, -8.8889f, -5, 8.8889f, 5, 1300)]
    [InlineData(CanvasMode.Camera, 720, 1280, 1300, 2311.111f, -2.8125f, -5, 2.8125f, 5, 1300)]
    public void TheDesignSizeFitsAnyWindow(CanvasMode mode, int width, int height, float unitsWide, float unitsHigh, float left, float bottom, float right, float top, float leastWidth = ScreenScale.DesignWidth)
    {
        var canvas = Create<Canvas>();
        (canvas.Mode, canvas.LeastWidth) = (mode, leastWidth);
        Runtime.Get<Screen>().Resize(width, height);
        Frames(1);

        Assert.True(Vector2.Distance(new Vector2(unitsWide, unitsHigh), canvas.RectTransform.Size) < 0.01f);
        Span<Vector3> corners = stackalloc Vector3[4];
        canvas.RectTransform.GetWorldCorners(corners);
        Assert.True(Vector3.Distance(new Vector3(left, bottom, 0), corners[0]) < 0.01f, $"{corners[0]}");
        Assert.True(Vector3.Distance(new Vector3(right, top, 0), corners[2]) < 0.01f, $"{corners[2]}");
        // Corner 2 is the top right one, so in both modes it must map back to the full window size
        // in pixels.
        Assert.True(Vector2.Distance(new Vector2(width, height), CanvasPoints.ToScreen(canvas, corners[2])) < 0.1f);
    }

    [Fact]
    public void GraphicsJoinUntilTheMaterialOrTheTextureChanges()
    {
        var canvas = Create<Canvas>();
        var first = Add(canvas, new Texture2D(2, 2));
        // An image without a sprite stands between two users of the same texture and must not part
        // them.
        RectTransform.Create("Shape", canvas.Transform).AddComponent<Image>();
        Add(canvas, first.Texture!);
        Frames(1);
        Assert.Equal(1, canvas.BatchCount);

        var other = Add(canvas, new Texture2D(2, 2));
        Add(canvas, first.Texture!);
        Frames(1);
        // In sibling order the textures are now first, other, first, and a batch cannot reach
        // across the one in between.
        Assert.Equal(3, canvas.BatchCount);

        other.Transform.SetAsFirstSibling();
        Frames(1);
        // With the other texture at the back, the remaining graphics are neighbours again and form
        // one batch.
        Assert.Equal(2, canvas.BatchCount);

        var modifier = other.AddComponent<GreyModifier>();
        other.SetMaterialDirty();
        first.AddComponent<GreyModifier>().Enabled = false;
        Frames(2);
        // A disabled modifier must not part its image from its neighbours, which would make three
        // batches. The enabled one is asked once in two frames, so its material is kept.
        Assert.Equal((2, 1), (canvas.BatchCount, modifier.Asked));

        other.SceneObject.SetActive(false);
        Frames(1);
        Assert.Equal(1, canvas.BatchCount);
    }

    /// <summary>The event system may search for elements under the pointer before the canvas is drawn.</summary>
    [Fact]
    public void ACanvasThatLosesItsLastElementShowsNothing()
    {
        var canvas = Create<Canvas>();
        var last = Add(canvas, new Texture2D(2, 2));
        Frames(1);
        Assert.Equal(1, canvas.BatchCount);

        last.SceneObject.SetActive(false);
        // The search falls between the deactivation and the frame; it must not use up the change
        // that empties the canvas.
        Runtime.Get<EventSystem>().FindAll(default, []);
        Frames(1);
        Assert.Equal(0, canvas.BatchCount);
    }

    /// <summary>
    /// Appends the image as the last sibling, so it is drawn after those added before.
    /// </summary>
    private static RawImage Add(Canvas canvas, Texture texture)
    {
        var image = RectTransform.Create("Image", canvas.Transform).AddComponent<RawImage>();
        image.Texture = texture;
        return image;
    }
}
