/*
 * Renders canvas elements through an offscreen host and compares single pixels, or counts of them,
 * with the expected colours. The constructor enters a runtime, creates the host and then a canvas
 * whose camera clears to blue, so blue at a point means that no element covers it. A test places
 * elements with Add, renders a frame and reads it back with Draw, and picks colours with At. Add
 * and At both measure in design units from the middle, so the points checked follow directly from
 * the positions and sizes given to the elements.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Desktop.Tests.Rendering;

/// <summary>Draws canvas elements without a display and checks their pixels.</summary>
public sealed class CanvasPictureTests : IDisposable
{
    private const int Width = 400;
    private const int Height = 204;

    private readonly Runtime _runtime = new(new RuntimeOptions { Headless = false });
    private readonly Runtime.Scope _scope;
    private readonly DesktopHost _host;
    private readonly RectTransform _canvas;

    /// <summary>
    /// The runtime is entered before the canvas is created, since RectTransform.Create is given no
    /// runtime to work with.
    /// </summary>
    public CanvasPictureTests()
    {
        _scope = _runtime.Enter();
        _host = new DesktopHost(_runtime, new WindowOptions { Width = Width, Height = Height, Offscreen = true });
        _canvas = RectTransform.Create("Canvas");
        var camera = _canvas.AddComponent<Canvas>().Camera!;
        camera.Clear = CameraClear.ColorAndDepth;
        camera.BackgroundColor = new Color(0, 0, 1);
    }

    /// <summary>
    /// Goes backwards through the construction: the host first, while the runtime it was built on
    /// is still there and entered, then the scope, then the runtime.
    /// </summary>
    public void Dispose()
    {
        _host.Dispose();
        _scope.Dispose();
        _runtime.Dispose();
    }

    /// <summary>
    /// A box, a sprite and an outlined letter must end up in one batch and still keep their own
    /// looks. They are 300 wide, so the box ends at -550 and the sprite starts at -150; the point
    /// at -350 lies in the gap and has to stay blue.
    /// </summary>
    [Fact]
    public void BoxesPicturesAndLettersShareOneDraw()
    {
        Add<Image>(-700, 300).Color = new Color(1, 0, 0);
        Add<Image>(0, 300).Sprite = Runtime.Current.Get<AssetDatabase>().Load<Sprite>("coin");
        var text = Add<Text>(700, 300);
        text.Value = "田";
        text.FontSize = 300;
        text.Look = new TextLook { Outline = new Color(0, 1, 0), OutlineWidth = 0.1f };

        var picture = Draw();

        Assert.Equal(1, _canvas.GetComponent<Canvas>()!.BatchCount);
        Assert.Equal(new Color32(255, 0, 0), At(picture, -700, 0));
        Assert.Equal(new Color32(0, 0, 255), At(picture, -350, 0));
        var coin = At(picture, 0, 100);
        // The exact shade of the coin is left open. Much red with limited blue is enough to rule
        // out both the blue background and a plain white box.
        Assert.True(coin.R > 200 && coin.B < 140, $"The coin is {coin}.");
        var (white, green) = (0, 0);
        // Samples the letter's square every 6 units, which gives 50 by 50 = 2500 points. Only
        // exact white and exact green count, so blended edges drop out, and the limits ask for
        // both fill and outline without fixing the letter's shape.
        for (var x = 550; x < 850; x += 6)
        {
            for (var y = -150; y < 150; y += 6)
            {
                var color = At(picture, x, y);
                white += color == new Color32(255, 255, 255) ? 1 : 0;
                green += color == new Color32(0, 255, 0) ? 1 : 0;
            }
        }

        Assert.True(white > 80 && green > 150, $"{white} white and {green} green points.");
    }

    /// <summary>The system's fonts are searched on another thread while the game runs.</summary>
    [Fact]
    public void LettersOfTheSystemComeWhenTheirFontIsFoundAndTakeTheirRoom()
    {
        var text = Add<Text>(0, 1900);
        (text.Value, text.FontSize) = ("aשש", 300);
        var alone = Add<Text>(0, 1900);
        (alone.Value, alone.FontSize) = ("a", 300);
        // The second character lies beyond U+FFFF and so takes two chars in the string. Its width
        // is checked before the skip below because that check holds on systems without Hebrew
        // letters as well.
        var rare = Add<Text>(0, 1900);
        (rare.Value, rare.FontSize) = ("a\U00010D50", 300);
        var font = (FontGlyphs)_runtime.Get<IGlyphs>();
        // The search is looked at after each frame, and a frame that ends with one still running
        // is not counted. Three frames without a search have to pass before the widths are
        // measured.
        for (var left = 3; left > 0; left -= font.IsSearching ? 0 : 1)
            _host.RunFrame(0.01);

        // If no font has a letter, a box takes its place.
        Assert.InRange(rare.PreferredWidth, alone.PreferredWidth + 100, 1000);
        // The installed fonts depend on the machine, so missing Hebrew letters skip the rest
        // instead of failing it.
        Assert.SkipUnless(font.CanWrite(text.Value), "No font of this system has Hebrew letters.");
        Assert.InRange(text.PreferredWidth, alone.PreferredWidth + 100, 1000);
    }

    /// <summary>Neither the outlines of neighbouring letters nor anything beneath the text shows through.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OutlinedTextFadesAsOnePicture(bool withGroup)
    {
        var text = Add<Text>(0, 1900);
        (text.Value, text.FontSize) = ("Fill 田圈", 420);
        text.Look = new TextLook { Outline = new Color(0, 1, 0), OutlineWidth = 0.12f, Shadow = new Color(0, 1, 0), ShadowOffset = new Vector2(0, -0.05f) };
        var whole = Draw();
        if (withGroup)
            text.AddComponent<CanvasGroup>().Alpha = 0.5f;
        else
            text.Color = new Color(1, 1, 1, 0.5f);

        var half = Draw();
        var (ink, wrong) = (0, 0);
        // Goes through single channel values, not pixels. Behind the text is opaque blue, so red
        // and green start at 0, blue and alpha at 255. At half opacity a value must be the mean of
        // text and background: red of a white letter gives (255 + 0) / 2 = 127. Letters, outlines
        // and shadows that faded one by one would show through each other and miss that mean.
        for (var i = 0; i < whole.Length; i++)
        {
            var behind = i % 4 >= 2 ? 255 : 0;
            ink += whole[i] != behind ? 1 : 0;
            wrong += Math.Abs(half[i] - (whole[i] + behind) / 2) > 40 ? 1 : 0;
        }

        Assert.True(ink > 20_000, $"{ink} values are text.");
        // With the least ink accepted above, 20,001 values, ink / 200 is 100, so at most 99 values
        // may be off by more than 40.
        Assert.True(wrong < ink / 200, $"{wrong} of {ink} values differ.");
    }

    /// <summary>
    /// The same weight is given to both letters, and the white points are counted before and after.
    /// The "H" must gain more than a tenth; the other, with its strokes close together, must not,
    /// though a gain of five percent would still pass.
    /// </summary>
    [Theory]
    [InlineData("H", true)]
    [InlineData("圈", false)]
    public void OnlyLettersWithRoomBetweenTheirStrokesGetHeavier(string letter, bool isHeavier)
    {
        var text = Add<Text>(0, 900);
        (text.Value, text.FontSize) = (letter, 800);
        var light = CountInk(Draw());
        text.Look = new TextLook { Weight = 0.03f };

        var heavy = CountInk(Draw());
        Assert.True(light > 1000, $"{light} points are white.");
        Assert.Equal(isHeavier, heavy > light * 1.1f);

        // Red alone tells the white letter from the blue background, so a pixel counts as ink once
        // its red is above the half.
        static int CountInk(byte[] picture) => Enumerable.Range(0, picture.Length / 4).Count(i => picture[i * 4] > 127);
    }

    [Fact]
    public void MasksGroupsAndFillAmountsCut()
    {
        var window = RectTransform.Create("Window", _canvas);
        window.SizeDelta = new Vector2(400);
        window.AddComponent<Mask>();
        // Turned by 45 degrees, the 900 unit square still reaches past the corners of the 400 unit
        // window. The mask alone therefore decides the edge, at 200: the point at 185 is white and
        // the one at 220 blue.
        var turned = Add<Image>(0, 900, window);
        turned.RectTransform.LocalEulerAngles = new Vector3(0, 0, 45);
        Add<Image>(700, 300).AddComponent<CanvasGroup>().Alpha = 0.5f;
        var round = Add<Image>(-700, 300);
        round.Kind = ImageKind.Filled;
        round.FillMethod = FillMethod.Radial;
        // 0.625 of a turn is 225 degrees. Seen from the image's middle at -700, the point (-740,
        // -110) lies at about 200 degrees and is filled, while (-820, -40) lies at about 252
        // degrees and is empty.
        round.FillAmount = 0.625f;

        var picture = Draw();

        var white = new Color32(255, 255, 255);
        var blue = new Color32(0, 0, 255);
        Assert.Equal([white, blue], [At(picture, 185, 0), At(picture, 220, 0)]);
        Assert.InRange(At(picture, 700, 0).R, 120, 135);
        // The image fills clockwise from the top; five eighths end between the lowest and the leftmost point.
        Assert.Equal(
            [white, white, white, blue, blue],
            [At(picture, -640, 100), At(picture, -640, -100), At(picture, -740, -110), At(picture, -820, -40), At(picture, -760, 100)]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMaskWithAPictureCutsAtItsOutline(bool hasSprite)
    {
        // In both cases the mask is a disc around the middle. The picture is transparent in its right half.
        var window = Add<Image>(100, 800);
        // The mask's own graphic is invisible, yet its shape must still cut.
        window.Color = Color.Clear;
        window.Radius = 400;
        window.AddComponent<Mask>();
        if (hasSprite)
        {
            var picture = new Texture2D(80, 80);
            for (var i = 0; i < 80 * 80; i++)
                picture.SetPixel(i % 80, i / 80, new Color32(0, 0, 0, (byte)(i % 80 < 40 && Vector2.Distance(new(i % 80, i / 80), new(40)) < 40 ? 255 : 0)));
            window.Sprite = Sprite.Of(picture);
        }

        Add<Image>(50, 2000, window.RectTransform);
        Add<Image>(900, 100);

        var shown = Draw();
        var white = new Color32(255, 255, 255);
        var blue = new Color32(0, 0, 255);
        // The disc has its middle at 100 and reaches from -300 to 500. The point (-250, 350) is
        // inside the square but about 495 from the middle, so it is cut off. The image at 900 is
        // no child of the mask and stays whole.
        Assert.Equal([white, blue, white], [At(shown, -200, 0), At(shown, -250, 350), At(shown, 900, 0)]);
        // This point is 300 right of the disc's middle: inside the disc, but in the half where the
        // picture is transparent.
        Assert.Equal(hasSprite ? blue : white, At(shown, 400, 0));
    }

    [Fact]
    public void APictureMovesWithinItsSprite()
    {
        // The sprite has the red and the green pixel; the white ones belong to its neighbour in the texture.
        var texture = new Texture2D(4, 1) { Filter = TextureFilter.Point };
        texture.SetPixels(0, 0, 4, 1, [255, 0, 0, 255, 0, 255, 0, 255, 255, 255, 255, 255, 255, 255, 255, 255]);
        var image = Add<Image>(0, 800);
        image.Sprite = new Sprite(texture, new Rect(0, 0, 2, 1));
        image.Material = new Material("Canvas");
        // Moves the picture by half of the sprite, not of the texture. The left point reads 0.25 +
        // 0.5 = 0.75, which is green; the right one reads 1.25, which has to wrap to 0.25, red,
        // and not run on into the white neighbour.
        image.Material.SetVector("_MainTex_ST", new Vector4(1, 1, 0.5f, 0));

        var shown = Draw();
        Assert.Equal([new Color32(0, 255, 0), new Color32(255, 0, 0)], [At(shown, -200, 0), At(shown, 200, 0)]);
    }

    [Fact]
    public void ATurnedMaskCutsAlongItsEdges()
    {
        var window = RectTransform.Create("Window", _canvas);
        window.SizeDelta = new Vector2(600);
        // The corners now lie on the axes, 300 * √2 or about 424 from the middle, so 390 is inside
        // and 450 outside. The point (260, 260) is about 368 away, past the edge at 300, though an
        // unturned square would contain it.
        window.LocalEulerAngles = new Vector3(0, 0, 45);
        window.AddComponent<Mask>();
        Add<Image>(0, 2000, window);

        var shown = Draw();
        var white = new Color32(255, 255, 255);
        var blue = new Color32(0, 0, 255);
        Assert.Equal([white, white, blue, blue], [At(shown, 0, 0), At(shown, 390, 0), At(shown, 260, 260), At(shown, 450, 0)]);
    }

    [Fact]
    public void ACamerasPictureShowsOnTheCanvas()
    {
        var texture = new RenderTexture(64, 64, depthBits: 0) { Filter = TextureFilter.Point };
        var camera = new SceneObject("Preview").AddComponent<Camera>();
        camera.Depth = -10;
        // With nothing to draw, the texture holds just the camera's background colour.
        camera.CullingMask = LayerMask.None;
        camera.TargetTexture = texture;
        camera.BackgroundColor = new Color(0, 1, 0);
        Add<RawImage>(0, 300).Texture = texture;

        Assert.Equal(new Color32(0, 255, 0), At(Draw(), 0, 0));
        // Alpha 0 must survive in the texture: the canvas's blue shows and the red does not. It
        // also proves that the texture is drawn anew in the second frame.
        camera.BackgroundColor = new Color(1, 0, 0, 0);
        Assert.Equal(new Color32(0, 0, 255), At(Draw(), 0, 0));
    }

    [Theory]
    [InlineData("USE_SHINE", "_Shine")]
    [InlineData("USE_STRIPE", "_Stripe")]
    public void PatternsRunInBandsOverAGraphic(string keyword, string prefix)
    {
        var material = new Material("Canvas");
        material.EnableKeyword(keyword);
        material.SetColor(prefix + "FGColor", Color.Black);
        material.SetFloat(prefix + "Frequency", 0.5f);
        var image = Add<Image>(0, 900);
        image.Material = material;
        image.Color = new Color(1, 0.5f, 0);

        var picture = Draw();
        // Takes 80 points from -400 to 390. Red is 255 on the orange graphic and 0 on the black
        // bands. A full band crosses the middle value twice, so three and a half bands give about
        // seven crossings.
        var row = Enumerable.Range(-40, 80).Select(i => At(picture, i * 10, 0).R).ToArray();
        Assert.Equal((0, 255), (row.Min(), row.Max()));
        // The canvas is ten units high, so the 800 design units checked here are seven units, or three and a half bands.
        Assert.InRange(row.Zip(row.Skip(1)).Count(pair => pair.First > 127 != pair.Second > 127), 6, 8);
    }

    [Fact]
    public void LettersCanKeepToTheEdgesWithTheirOutlines()
    {
        var text = Add<Text>(0, 800);
        (text.Value, text.FontSize, text.Alignment, text.AlignsOutlines) = (".", 600, LayoutAlignment.UpperRight, true);
        Assert.True(IsInCorner(Draw()));
        text.AlignsOutlines = false;
        Assert.False(IsInCorner(Draw()));

        // Walks from the box's upper right corner at 400 diagonally inwards to 334 and looks for
        // white. The dot gets that close only when its outline, without the room around it, is
        // aligned.
        static bool IsInCorner(byte[] picture) => Enumerable.Range(0, 12).Any(i => At(picture, 400 - i * 6, 400 - i * 6).R > 200);
    }

    [Fact]
    public void ATextureReachesTheDeviceInPartsBeforeItShows()
    {
        var texture = new Texture2D(8, 8) { IsFinished = true };
        for (var row = 0; row < 8; row++)
            texture.SetPixels(0, row, 8, 1, Enumerable.Repeat<byte[]>(row < 4 ? [255, 0, 0, 255] : [0, 255, 0, 255], 8).SelectMany(static pixel => pixel).ToArray());

        // A row takes 8 * 4 = 32 bytes and a call may send 96, so three rows go at a time: 3, 6,
        // then all 8. The fourth call has nothing left to send and must still answer true.
        Assert.Equal([false, false, true, true], Enumerable.Range(0, 4).Select(_ => _host.Device.Prepare(texture, mostBytes: 3 * 8 * 4)));
        // A finished texture gives up its pixels in memory once the device has them, so the
        // picture below comes from the device alone.
        Assert.True(texture.Pixels.IsEmpty);
        Add<RawImage>(0, 800).Texture = texture;
        var picture = Draw();
        Assert.Equal((new Color32(0, 255, 0), new Color32(255, 0, 0)), (At(picture, 0, 200), At(picture, 0, -200)));
    }

    private T Add<T>(float x, float size, RectTransform? parent = null) where T : Graphic, new()
    {
        // Without a parent, or with one that no longer exists, the element goes straight onto the
        // canvas.
        var rect = RectTransform.Create(typeof(T).Name, parent.Exists() ? parent : _canvas);
        rect.SizeDelta = new Vector2(size);
        rect.AnchoredPosition = new Vector2(x, 0);
        return rect.AddComponent<T>();
    }

    /// <summary>
    /// Runs a whole frame, then reads the screen, which null stands for, as four bytes per pixel.
    /// </summary>
    private byte[] Draw()
    {
        _runtime.Frame(1 / 60.0);
        return _host.Device.ReadPixels(null);
    }

    /// <summary>The colour at a point of the canvas, in design units from its middle.</summary>
    private static Color32 At(byte[] picture, float x, float y)
    {
        var scale = Width / ScreenScale.DesignWidth;
        // Rows run from the bottom up, so a larger y gives a later row. The middle is column 200
        // of row 102, at byte (102 * 400 + 200) * 4 = 164,000. The point must lie on the canvas.
        var at = ((int)(Height / 2f + y * scale) * Width + (int)(Width / 2f + x * scale)) * 4;
        return new Color32(picture[at], picture[at + 1], picture[at + 2]);
    }
}
