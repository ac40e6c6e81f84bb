/*
 * Loads pages into the view and checks what players would see and do: where elements stand, how
 * texts and pictures look, what taps and the back key send, and how films and moving pictures
 * play. It also covers pages that fail, pages with extreme values and pages closed while they
 * load. Most tests call Show from the base class and then look through the built components, or
 * compare Heard with the messages they expect. Tests that need pictures put them into the folder
 * or on a local server before the page is loaded.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Pages;

namespace Game.LiveOps.Tests.Pages.Views;

[Trait("Starts", "servers")]
public sealed class PageViewTests : PageTest
{
    // The page is 2,202 by 1,125 units large.
    [Theory]
    [InlineData("left: 10%; top: 20%; width: 50%; height: 40%", 220, 225, 1101, 450)]
    [InlineData("left: 80%; width: 50%; height: 40%", 1761, 0, 440, 450)]
    [InlineData("width: 50%; height: 40%; text-align: center; vertical-align: middle", 550.5f, 337.5f, 1101, 450)]
    [InlineData("width: 10vw; height: 20vh", 0, 0, 220, 225)]
    [InlineData("width: 100%; height: 80%; max-height: 50%", 0, 0, 1374, 562)]
    [InlineData("width: 100%; height: 80%; max-width: 50%", 0, 0, 1101, 450)]
    [InlineData("position: absolute; left: 0; right: 0; top: 0; bottom: 0", 0, 0, 2202, 1125)]
    [InlineData("position: absolute; left: 0; right: 0; top: 10%; width: 50%; height: 40%", 550, 112, 1101, 450)]
    [InlineData("position: absolute; right: 10%; bottom: 20%; width: 30%; height: 40%", 1321, 450, 660, 450)]
    [InlineData("position: absolute; right: 0%; bottom: 0%; width: 10vw; height: 20vh", 1981, 900, 220, 225)]
    public void Elements_stand_where_the_page_puts_them(string style, float left, float top, float width, float height)
    {
        Show($"<div style='{style}'>x</div>");
        // Percentages refer to the page: 10% of 2,202 is 220 and 20% of 1,125 is 225. A box that
        // starts at 80% and wants 50% is cut to the 440 units left. A max-width or max-height
        // shrinks both sides, so halving the width from 2,202 to 1,101 also takes the height from
        // 900 to 450. With left and right both 0, a width of 50% is centred, which leaves 550 on
        // each side. The text's parent is measured, because that is the div.
        AssertClose(new Vector4(left, top, width, height), PlaceOf(Find("x").Transform.Parent!));
    }

    [Fact]
    public void Pictures_keep_their_form_and_turn_around_their_middle()
    {
        AddPicture("a.png", "200x100");
        Show("<img src='a.png' style='width: 50%'><img src='a.png' style='width: 50%; height: 100%; transform: rotate(15deg)'>");
        var pictures = FindAll<RawImage>();
        // Only the width is given, so the height follows from the form of the picture: 1,101 * 100
        // / 200 is about 550.
        AssertClose(new Vector4(0, 0, 1101, 550), PlaceOf(pictures[0]));
        Assert.Same(pictures[0].Texture, pictures[1].Texture);
        var turned = pictures[1].Transform;
        // A page turns clockwise for positive angles and the engine turns the other way, hence the
        // minus sign. A quaternion holds half the angle, and half of 15 degrees is pi / 24.
        AssertClose(new Vector4(0, 0, -MathF.Sin(MathF.PI / 24), MathF.Cos(MathF.PI / 24)), new Vector4(turned.LocalRotation.X, turned.LocalRotation.Y, turned.LocalRotation.Z, turned.LocalRotation.W));
        // The box covers the left half of the page and its full height. Its middle is at 550.5
        // from the left, which is 550.5 - 1,101 = -550.5 from the middle of the page.
        Assert.Equal((-550.5f, 0f), (MathF.Round(turned.LocalPosition.X, 1), MathF.Round(turned.LocalPosition.Y, 1)));
    }

    [Fact]
    public void Texts_look_as_the_page_says_and_never_hold_markup()
    {
        Show(
            "<h1>&lt;size=900&gt;Hi&lt;/size&gt;</h1><p>lost <b>bold</b></p><ul><div>top</div></ul>",
            "h1 { font-size: 80px; font-family: title; color: #f00; text-align: right; vertical-align: bottom; text-shadow: 1px 2px #00f } p { font-weight: normal; color: #0f0 }");
        // The references are decoded into angle brackets, so the text must not be rich, or the
        // engine would take them for its own markup.
        var title = Find("<size=900>Hi</size>");
        Assert.False(title.IsRich);
        // Sizes are scaled by three quarters, so 80px become 60.
        Assert.Equal((60f, LayoutAlignment.LowerRight, new Color(1, 0, 0), FontStyle.Bold), (title.MaxSize, title.Alignment, title.Color, title.FontStyle));
        Assert.Same(Runtime.Get<AssetDatabase>().Load<TextLook>("TitleText"), title.Look);
        // Offsets of the shadow are doubled, and the vertical one changes its sign because Y
        // points up: 1px 2px become (2, -4).
        Assert.Equal((new Vector2(2, -4), new Color(0, 0, 1)), (title.GetComponent<Shadow>()!.EffectDistance, title.GetComponent<Shadow>()!.EffectColor));
        // The bold part inside the paragraph is not shown, but a div inside a list is.
        Assert.Equal(["<size=900>Hi</size>", "lost", "top"], FindAll<Text>().Select(static text => text.Value));
    }

    [Fact]
    public void A_line_goes_through_old_prices_alone()
    {
        Show("<p><s>&lt;b&gt;9</s></p><p style='text-decoration: line-through'>800</p><p><a href='popuptool://shop'>70</a></p>");
        // The numbers count glyphs. "<b>9" has four, which proves that its brackets are shown as
        // text and not read as markup, and the price inside the link stays without a line.
        Assert.Equal([(4, true), (3, true), (2, false)], FindAll<Text>().Select(static text => (text.Layout.Glyphs.Length, text.Layout.Glyphs[0].IsStruck)));
    }

    [Theory]
    [InlineData("<a href='popuptool://shop?tab=gold'>x</a>", "popuptool shop tab=gold")]
    [InlineData("<button href='https://example.com/a'>x</button>", "https example.com/a")]
    [InlineData("<a id='trigger-offer-2'>x</a>", "popuptool buyoffer offerIndex=2")]
    [InlineData("<a id='trigger-offer-x' href='popuptool://shop'>x</a>", null)]
    [InlineData("<a disabled href='popuptool://shop'>x</a>", null)]
    [InlineData("<a>x</a>", "")]
    public void Taps_tell_what_the_page_wants(string button, string? message)
    {
        Show(button);
        FindAll<Button>()[0].Click();
        // Null means that the tap sends nothing, as for a disabled link or an offer whose number
        // cannot be read, even if there is a href. An empty string is different: a message was
        // sent, but its scheme, path and arguments are empty.
        Assert.Equal(message == null ? ["loaded"] : ["loaded", message], Heard);
    }

    [Fact]
    public void The_back_key_closes_a_page_that_shows_and_a_finger_reaches_nothing_behind_it()
    {
        Load("<body><p>x</p></body>");
        // The page is loaded but not yet shown, so the key must not be taken for a wish to close
        // it.
        PressBack();
        Assert.Equal(["loaded"], Heard);
        Assert.False(View.CheckVisibility());

        View.Show();
        Frames(2);
        PressBack();
        Assert.Equal(["loaded", "closed"], Heard);
        // The key only raises the event. The page stays visible until its owner disposes of the
        // view.
        Assert.True(View.CheckVisibility());
        Assert.InRange(Runtime.Scenes.FindFirst<PopupCanvas>()!.GetComponent<Camera>()!.Depth, 1001, 1199);

        View.Dispose();
        // The canvas is looked for only after another frame, when its removal has taken effect.
        Frames(1);
        Assert.False(View.IsInitialized());
        Assert.Null(Runtime.Scenes.FindFirst<PopupCanvas>());
    }

    [Fact]
    public void A_moving_picture_begins_with_its_second_frame()
    {
        AddPicture("a.gif", "4x4 3");
        Show("<img src='a.gif'>");
        var image = FindAll<RawImage>()[0];
        var seen = new List<Texture?>();
        for (var i = 0; i < 60; i++)
        {
            // Only changes are kept, so the list holds the order of the textures and not how long
            // each was shown. The 60 frames must cover at least four changes, a tenth of a second
            // apart.
            if (seen.Count == 0 || seen[^1] != image.Texture)
                seen.Add(image.Texture);

            Frames(1);
        }

        Assert.Null(seen[0]);
        // Textures are numbered by their place in the list: the one at index 3 counts as 0, the
        // one at index 1 as 1 and any other as 2. The expected order thus needs three different
        // textures, after which the first of them returns. Before them the image had no texture.
        Assert.Equal([1, 2, 0, 1], seen.Skip(1).Take(4).Select(texture => seen[3] == texture ? 0 : seen[1] == texture ? 1 : 2));
    }

    /// <summary>Two frames of 16 by 16 red pixels.</summary>
    private static readonly byte[] Film = Convert.FromBase64String(
        "GkXfo59ChoEBQveBAULygQRC84EIQoKEd2VibUKHgQJChYECGFOAZwEAAAAAAAIUEU2bdLpNu4tTq4QVSalmU6yBoU27i1OrhBZUrmtTrIHYTbuMU6uEElTDZ1OsggEeTbuMU6uEHFO7a1OsggH+7AEAAAAAAABZAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAVSalmsirXsYMPQkBNgI1MYXZmNTkuMjcuMTAwV0GNTGF2ZjU5LjI3LjEwMESJiEB5AAAAAAAAFlSua8GuAQAAAAAAADjXgQFzxYif9wsgzpYRBpyBACK1nIN1bmSIgQCGhVZfVlA4g4EBI+ODhAvrwgDgibCBELqBEJqBAhJUw2f9c3OgY8CAZ8iaRaOHRU5DT0RFUkSHjUxhdmY1OS4yNy4xMDBzc9djwItjxYif9wsgzpYRBmfIoUWjh0VOQ09ERVJEh5RMYXZjNTkuMzcuMTAwIGxpYnZweGfIokWjiERVUkFUSU9ORIeUMDA6MDA6MDAuNDAwMDAwMDAwAAAfQ7Z12eeBAKO9gQAAgPACAJ0BKhAAEAAARwiFhYiFhIgCAgJ1qgP4A/oCDU0YAP79bvP/45k3MMT/jm3/8WE8DijI//FRAKOVgQDIALEBAAUQrAAYABhYL/QACAAAHFO7a5G7j7OBALeK94EB8YIBoPCBAw==");

    [Fact]
    public void A_film_plays_where_somebody_can_read_it()
    {
        Assert.SkipUnless(VideoPlayer.IsAvailable, "ffmpeg is missing.");
        File.WriteAllBytes(Path.Combine(Folder, "film.webm"), Film);
        Show("<source type='video/webm' src='film.webm' style='width: 10%; height: 20%'>");
        var panel = Assert.Single(FindAll<RawImage>());
        // The panel is enabled only once the film has something to show, so its texture must not
        // be read earlier.
        Until(() => panel.Enabled);
        var color = ((Texture2D)panel.Texture!).GetPixel(100, 100);
        // The bounds are wide because compressing a film changes its colours a little.
        Assert.True(color is { R: > 200, G: < 60, B: < 60, A: 255 }, $"The film is {color}.");
        // The texture has the size of the panel, 10% of 2,202 by 20% of 1,125, and not the 16 by
        // 16 of the film. That is also why the pixel at (100, 100) exists.
        Assert.Equal((220, 225), (panel.Texture.Width, panel.Texture.Height));
    }

    [Fact]
    public void An_upright_window_gets_the_page_anew()
    {
        AddPicture("wide.png", "20x10");
        AddPicture("high.png", "10x20");
        const string style = "div { background-image-landscape: url(wide.png); background-image-portrait: url(high.png) } @media (orientation: portrait) { p { color: #f00 } }";
        Show("<div></div><p>x</p>", style);
        // The window is wider than high, so the wide picture is used and the rule for portrait
        // leaves the text black.
        Assert.Equal((20, new Color(0, 0, 0)), (FindAll<RawImage>()[0].Texture!.Width, Find("x").Color));

        Runtime.Get<Screen>().Resize(720, 1280);
        // The pattern asks for exactly one picture, so the wait also lasts until the elements of
        // the old page are gone.
        Until(() => FindAll<RawImage>() is [{ Texture.Width: 10 }]);
        Assert.Equal(new Color(1, 0, 0), Find("x").Color);
        Assert.True(View.CheckVisibility());
        // Building the page anew is not reported as a second loading.
        Assert.Equal(["loaded"], Heard);
    }

    [Theory]
    [InlineData("<p>no body</p>", "The page has no body.")]
    [InlineData("<body><div style='left: 10px'>x</div></body>", "\"10px\" is no place; popups have them in percent.")]
    [InlineData("<body><img></body>", "The picture \"\" cannot be had.")]
    [InlineData("<body><img src='../secret.png'></body>", "The picture \"../secret.png\" cannot be had.")]
    [InlineData("<body><img src='/etc/passwd'></body>", "The picture \"/etc/passwd\" cannot be had.")]
    [InlineData("<body><img src='http://example.com/a.png'></body>", "The picture \"http://example.com/a.png\" cannot be had.")]
    [InlineData("<body><img src='text.png'></body>", "\"text.png\" is no picture, or a huge one.")]
    public void A_page_that_cannot_be_shown_says_why(string page, string error)
    {
        // The file exists but holds no size, so the decoder returns null for it. The other
        // pictures are refused by their address or cannot be found.
        AddPicture("text.png", "text");
        Load(page);
        Assert.Equal(["failed: " + error], Heard);
        Assert.False(View.IsInitialized());
    }

    [Fact]
    public void A_page_with_too_many_pictures_asks_for_none()
    {
        using var server = new LocalServer();
        // One picture more than allowed. The server must not be asked at all, so the pictures have
        // to be counted before the first is fetched.
        Load($"<body>{string.Concat(Enumerable.Range(0, 21).Select(i => $"<img src='{server.Address}/{i}.png'>"))}</body>");
        Assert.Equal(["failed: The page has more than 20 pictures."], Heard);
        Assert.Empty(server.Asked);
    }

    /// <summary>Whatever a page contains, it is shown or fails to load, and the game goes on.</summary>
    [Theory]
    [InlineData("width: 1e30%; height: -5%")]
    [InlineData("width: NaN%; height: Infinity%")]
    [InlineData("position: absolute; left: 1e38%; right: 0; top: -1e38%; bottom: NaN%")]
    [InlineData("font-size: 99999999999999999999px; text-shadow: 1e38px 1e38px #fff")]
    [InlineData("font-size: 0.0000001px; max-width: 0.0001vw; max-height: 1e30vh")]
    [InlineData("transform: rotate(99999999999999999999999999999999999999999999999deg)")]
    [InlineData("background-image: url(a.png); width: 1e9vw")]
    [InlineData("background-image: url(a.png); height: 0%; width: 0%")]
    public void Hostile_styles_harm_nobody(string style)
    {
        AddPicture("a.png", "1x2048");
        // The style is applied on four elements, three of them inside the outer one, so that
        // extreme values also meet as parent and child. The countdown ends at the last second that
        // a date can hold.
        Show($"<div style='{style}'>one<div style='{style}'>two<span class='timer' enddatetime='9999-12-31T23:59:59Z' style='{style}'></span><a href='{new string('x', 9999)}' style='{style}'>three</a></div></div>");
        Frames(3);
        // The page may have failed to load, in which case there are no buttons and this does
        // nothing.
        FindAll<Button>().ToList().ForEach(static button => button.Click());
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error);
    }

    [Fact]
    public void The_largest_page_shows()
    {
        Show(string.Concat(Enumerable.Repeat("<p>x</p>", 1999)));
        // The html, head, style and body elements come on top of the 1,999 paragraphs. The check
        // takes a range and does not depend on the exact number of texts.
        Assert.InRange(FindAll<Text>().Count, 1900, 2000);
    }

    [Fact]
    public void A_page_that_was_closed_while_it_came_never_shows()
    {
        File.WriteAllText(Path.Combine(Folder, "index.html"), "<body><p>first</p></body>");
        // Each round waits one frame longer before it disposes, from none to five, so that closing
        // meets the loading at different stages. The same view must be able to load again
        // afterwards.
        for (var frames = 0; frames < 6; frames++)
        {
            View.Load(Path.Combine(Folder, "index.html"), null);
            Frames(frames);
            View.Dispose();
        }

        // Some rounds may have lasted long enough to report "loaded", and Show would take that for
        // its own page.
        Heard.Clear();
        Show("<p>last</p>");
        // Gives a loading that was left behind time to show itself before the canvases are
        // counted.
        Frames(10);
        Assert.Equal(["loaded"], Heard);
        Assert.Equal("last", Assert.Single(Runtime.Scenes.FindAll<PopupCanvas>()).GetComponentInChildren<Text>()!.Value);
    }

    [Fact]
    public void A_page_without_content_is_loaded_but_there_is_nothing_to_show()
    {
        Load("<body></body>");
        View.Show();
        Assert.Equal(["loaded"], Heard);
        // The view counts as initialized only if there is something to show, so a caller cannot
        // conclude it from the loaded event alone.
        Assert.False(View.IsInitialized());
    }

    [Fact]
    public void Pictures_of_the_web_are_fetched_once_and_are_there_without_it()
    {
        using (var server = new LocalServer())
        {
            server.Answers["/a.png"] = "20x10";
            var page = $"<img src='{server.Address}/a.png'><img src='{server.Address}/a.png'>";
            Show(page);
            Assert.Equal([20, 20], FindAll<RawImage>().Select(static image => image.Texture!.Width));
            // Both elements name the same address, which is asked for once.
            Assert.Equal(["/a.png"], server.Asked);
            // From here on the server has no picture to give, so the second loading succeeds only
            // with the copy kept from the first.
            server.Answers.Clear();
            Heard.Clear();
            Show(page);
        }

        Assert.Equal(["loaded"], Heard);
    }

    /// <summary>
    /// The distance covers all four numbers together, and less than 2 units leaves room for
    /// expected values that were cut to whole numbers.
    /// </summary>
    private static void AssertClose(Vector4 expected, Vector4 actual) => Assert.True(Vector4.Distance(expected, actual) < 2, $"{actual} in place of {expected}");

    private void PressBack()
    {
        var input = Runtime.Get<InputState>();
        input.SetKey(Key.Escape, true);
        Frames(1);
        // The key must be released again, or a second call would not be a new press.
        input.SetKey(Key.Escape, false);
        Frames(1);
    }
}
