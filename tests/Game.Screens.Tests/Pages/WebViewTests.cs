using System.Collections.Specialized;
using System.Numerics;
using System.Text;
using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Pages;
using Game.LiveOps.Popups;
using Game.Platform.Logs;
using Game.Screens.Pages;

namespace Game.Screens.Tests.Pages;

[Trait("Starts", "servers")]
public sealed class WebViewTests : ScreenTest, IPictureDecoder
{
    private readonly List<string> _heard = [];
    private readonly ManualResetEventSlim _mayDecode = new(true);

    public WebViewTests()
    {
        Runtime.Set<IPictureDecoder>(this);
        Directory.CreateDirectory(Folder);
    }

    private string Folder => Path.Combine(Runtime.Options.PersistentFolder, "pages");

    Texture2D? IPictureDecoder.Decode(byte[] file)
    {
        _mayDecode.Wait();
        return file.Length == 0 ? null : new Texture2D(400, 200);
    }

    MovingPicture? IPictureDecoder.DecodeFrames(byte[] file, long mostBytes) => new([new Texture2D(40, 20), new Texture2D(40, 20)], [0.1f, 0.1f]);

    [Fact]
    public void Texts_flow_and_are_never_markup()
    {
        var view = Show("<h1>News</h1><p>All <s>was</s> is <b>well</b>, and 5 &lt; 6 &lt;b&gt;so&lt;/b&gt;<br>far<ul><li>One</ul><script>if (1<b>2)</script></p><p data-text='ok'>?</p><p>狮子 来了</p>");
        Assert.Equal("News|All <s>was</s> is <b>well</b>, and 5 <\0 6 <\0b>so<\0/b>\nfar|• One|OK|狮子 来了", string.Join('|', view.GetComponentsInChildren<Text>().Select(static text => text.Value)));
    }

    [Fact]
    public void Lists_have_their_marks_and_rows_of_tables_stay_together()
    {
        var view = Show("<ol><li><p>One</p></li> <li>Two<ul><li>Three</li></ul></li></ol><ul style='list-style: none'><li>Four</li></ul><table><tr><th>Cat</th> <td>12</td></tr><tr><td>Duck</td><td>7</td></tr></table>");
        Assert.Equal("1. One|2. Two|• Three|Four|<b>Cat</b> · 12|Duck · 7", string.Join('|', view.GetComponentsInChildren<Text>().Select(static text => text.Value)));
    }

    [Fact]
    public void Pictures_take_the_room_that_they_need_and_nothing_from_outside_the_folder()
    {
        File.WriteAllText(Path.Combine(Folder, "a.png"), "a");
        File.WriteAllText(Path.Combine(Folder, "b.gif"), "b");
        File.WriteAllText(Path.Combine(Folder, "none.png"), "");
        File.WriteAllText(Path.Combine(Folder, "..", "secret.png"), "a");
        var view = Show("<img src=a.png><img src=b.gif width=50%><img src=none.png><img src='../secret.png'><img src='x%2f..%2f..%2fsecret.png'><img src='%00'><img src='http://127.0.0.1:1/a.png'><img src='file:///etc/passwd'>");
        Assert.Equal(6, CountMissingPictures(view.Page!));
        Directory.CreateDirectory(Path.Combine(Folder, "news"));
        File.WriteAllText(Path.Combine(Folder, "news", "en.html"), "<img src=a.png><img src='../secret.png'>");
        var other = Make();
        other.Origin = new Uri(Folder + "/");
        other.Load(Path.Combine(Folder, "news", "en.html"));
        Assert.True(Comes(() => _heard.Count == 2));
        Assert.Equal(1, CountMissingPictures(other.Page!));
        Wait(0.2);
        var pictures = view.GetComponentsInChildren<PagePictureView>();
        Assert.Equal((200, pictures[1].RectTransform.Size.X / 4, 0), (pictures[0].RectTransform.Size.Y, pictures[1].RectTransform.Size.Y, pictures[2].RectTransform.Size.Y));
        var first = pictures[1].Sprite;
        Assert.True(Comes(() => pictures[1].Sprite != first));
    }

    [Fact]
    public void Links_lead_to_the_game_to_pages_beside_and_back()
    {
        File.WriteAllText(Path.Combine(Folder, "more.html"), "<p>More</p>");
        var view = Show("<p>News <a href='more.html'>Read on</a></p><a class='button' href='yarvo-claim://12/a?b=c'>Take it</a><button disabled href='yarvo-claim://13'>Gone</button><a class=button href='javascript:x'>Bad</a>");
        Press(view, "Take it");
        Press(view, "Gone");
        Press(view, "Bad");
        Assert.Equal(["there news.html", "yarvo-claim 12/a"], _heard);
        Assert.False(view.CanGoBack);

        Press(view, "Read on");
        Assert.True(Comes(() => _heard.Count == 3));
        Assert.True(view.CanGoBack);
        view.GoBack();
        Assert.True(Comes(() => _heard.Count == 4));
        Assert.Equal(["there more.html", "there news.html"], _heard[2..]);
    }

    [Fact]
    public void Players_return_to_the_part_of_a_page_that_they_have_left()
    {
        File.WriteAllText(Path.Combine(Folder, "more.html"), "<p>More</p>");
        var view = Show($"<article>{string.Join("</article><article>", Enumerable.Repeat("<h1>News</h1><p>All is well.</p>", 12))}</article><a href='more.html'>Read on</a>");
        var scroller = view.GetComponentInChildren<RecyclingScroller>()!;
        scroller.ScrollPosition = 900;
        view.Load(Path.Combine(Folder, "more.html"));
        Assert.True(Comes(() => _heard.Count == 2));
        Assert.Equal(0, scroller.ScrollPosition);
        view.GoBack();
        Assert.True(Comes(() => _heard.Count == 3));
        Wait(0.1);
        Assert.Equal(900, scroller.ScrollPosition);

        // The player can go on from there.
        scroller.ScrollPosition = 300;
        Wait(0.1);
        Assert.Equal(300, scroller.ScrollPosition);
    }

    /// <summary>The player may turn the window at any moment, also twice in a row.</summary>
    [Fact]
    public void A_page_follows_the_shape_of_the_window()
    {
        File.WriteAllText(Path.Combine(Folder, "a.png"), "a");
        var view = Show(
            "<style>@media (orientation: portrait) { .wide { display: none } } @media (orientation: landscape) { .high { display: none } }</style>"
            + $"<p class=wide>Wide</p><p class=high>High</p><img src=a.png><a class=button id=offer>Buy</a>{string.Join("", Enumerable.Repeat("<hr><article>More</article>", 12))}");
        view.Page!.Targets.Single(static target => target.Id == "offer").Address = "yarvo-claim://1";
        view.GetComponentInChildren<RecyclingScroller>()!.ScrollPosition = 30;
        var screen = Runtime.Get<Screen>();
        foreach (var (width, height, text) in new[] { (720, 1280, "High"), (1280, 720, "Wide") })
        {
            screen.Resize(width, height);
            Assert.True(Comes(() => ReadFirst(view) == text));
            Wait(0.2);
            Assert.Equal(30, view.GetComponentInChildren<RecyclingScroller>()!.ScrollPosition);
            Press(view, "Buy");
        }

        screen.Resize(720, 1280);
        Wait(1 / 60.0);
        screen.Resize(1280, 720);
        Wait(0.5);
        Assert.True(Comes(() => ReadFirst(view) == "Wide"));
        view.Load(Path.Combine(Folder, "news.html"));
        screen.Resize(720, 1280);
        Assert.True(Comes(() => ReadFirst(view) == "High"));
        Assert.Equal(["there news.html", "yarvo-claim 1", "yarvo-claim 1", "there news.html"], _heard);
    }

    [Fact]
    public void A_page_turns_while_a_picture_is_late()
    {
        File.WriteAllText(Path.Combine(Folder, "a.png"), "a");
        _mayDecode.Reset();
        var view = Show("<style>@media (orientation: portrait) { .wide { display: none } }</style><p class=wide>Wide</p><p>High</p><img src=a.png>");
        Assert.Equal("Wide", ReadFirst(view));
        Runtime.Get<Screen>().Resize(720, 1280);
        Assert.True(Comes(() => ReadFirst(view) == "High"));
        _mayDecode.Set();
        Assert.True(Comes(() => view.GetComponentInChildren<PagePictureView>()!.Sprite.Exists()));
    }

    [Fact]
    public void Letters_have_their_share_of_the_window_whatever_its_resolution()
    {
        var sizes = new List<float>();
        foreach (var width in (int[])[640, 1280, 3840])
        {
            Runtime.Get<Screen>().Resize(width, width * 9 / 16);
            _heard.Clear();
            sizes.Add(Show("<p style='font-size: 3vh'>Text</p>").GetComponentInChildren<Text>()!.FontSize);
        }

        Assert.InRange(Assert.Single(sizes.Distinct()) / ScreenScale.SizeOf(Runtime.Get<Screen>()).Y, 0.025f, 0.035f);
    }

    [Fact]
    public async Task A_page_whose_other_shape_lacks_a_picture_stays_as_it_was()
    {
        var view = Show("<style>@media (orientation: portrait) { p { background-image: url(none.png) } }</style><p>Text</p>");
        var turned = view.Page!.Rearrange(new Vector2(720, 1280));
        Assert.True(Comes(() => turned.IsCompleted));
        Assert.Null(await turned);
    }

    [Fact]
    public void A_page_that_links_to_itself_leads_no_further()
    {
        var view = Show("<a class=button href='news.html'>Again</a><a class=button href='#end'>Down</a>");
        foreach (var link in new[] { "Again", "Down" })
        {
            var heard = _heard.Count;
            Press(view, link);
            Assert.True(Comes(() => _heard.Count > heard));
            Assert.False(view.CanGoBack);
        }
    }

    [Fact]
    public void A_page_that_is_not_there_says_so()
    {
        var view = Make();
        view.Load(Path.Combine(Folder, "none.html"));
        Assert.True(Comes(() => _heard.Count == 1));
        File.WriteAllText(Path.Combine(Folder, "huge.html"), new string('a', 300_000));
        view.Load(Path.Combine(Folder, "huge.html"));
        Assert.True(Comes(() => _heard.Count == 2));
        view.Load("http://127.0.0.1:1/html", new NameValueCollection { ["language"] = "zh CN" });
        Assert.True(Comes(() => _heard.Count == 3));
        Assert.Equal(["missing none.html", "missing huge.html", "missing html?language=zh%20CN"], _heard);
    }

    [Fact]
    public void Pages_that_nobody_wrote_for_the_game_do_not_stop_it()
    {
        foreach (var piece in new[] { "a", "狮 ", "<b>a", "<article>a</article>", "<a class=8 href=x>a</a>", "<li>a", "<img src=a>", "<timer enddatetime=9999-12-31>", "<p style='font-size:9999in;color:#f00'>a</p>", "<p data-text='&lt;b'>", "\0\t" })
        {
            _heard.Clear();
            var view = Show(string.Concat(Enumerable.Repeat(piece, 250_000 / Encoding.UTF8.GetByteCount(piece))));
            Assert.Equal(["there news.html"], _heard);
            view.SceneObject.Destroy();
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("position: absolute; left: 10%; top: 10%; width: 20%; height: 20%")]
    public void A_popup_waits_for_its_pictures_sells_one_offer_at_a_time_and_follows_the_window(string style)
    {
        File.WriteAllText(Path.Combine(Folder, "a.png"), "a");
        using var server = new LocalServer { Answers = { ["/b.png"] = "b" } };
        File.WriteAllText(Path.Combine(Folder, "popup.html"), $"<style>@media (orientation: portrait) {{ .wide {{ display: none }} }}</style><body><p class=wide>Wide</p><img src=a.png style='{style}'><img src={server.Address}/b.png style='{style}'><button id=trigger-offer-1>One</button><button id=trigger-offer-2 disabled>Two</button><a class=button href=popuptool://close>Away</a></body>");
        File.WriteAllText(Path.Combine(Folder, "broken.html"), $"<body><img src=b.png style='{style}'></body>");
        var popup = new PopupWebViewController(new EngineLogger(LogLevel.Warning), new Uri(server.Address));
        popup.OnPageLoaded += () => _heard.Add("loaded");
        popup.OnPageFailedToLoad += error => _heard.Add(error);
        popup.OnMessageReceived += message => _heard.Add($"{message.Path} {string.Join(' ', message.Args.Values)}");
        popup.OnWebViewDisposed += () => _heard.Add("gone");
        popup.Load(Path.Combine(Folder, "popup.html"), null);
        Assert.True(Comes(() => _heard.Count == 1));
        popup.InsertOfferAction(1);
        popup.InsertOfferAction(2);
        popup.EnableOffer(1, 2);
        Assert.False(popup.CheckVisibility());
        popup.Show();
        Assert.True(Comes(() => Runtime.Scenes.FindFirst<PopupCanvas>().Exists()));
        Wait(0.6);
        var view = Runtime.Scenes.FindFirst<PopupCanvas>()!;
        Press(view, "One");
        Press(view, "Two");
        Assert.True(IsWide());
        Runtime.Get<Screen>().Resize(720, 1280);
        Assert.True(Comes(() => !IsWide()));
        Wait(0.6);
        view = Runtime.Scenes.FindFirst<PopupCanvas>()!;
        Press(view, "One");
        Press(view, "Two");
        Press(view, "Away");
        popup.Hide();
        Assert.True(popup.CheckVisibility());
        popup.Dispose();
        Assert.False(popup.CheckVisibility());

        popup.Show();
        popup.Load(Path.Combine(Folder, "broken.html"), null);
        Assert.True(Comes(() => _heard.Count == 7));
        popup.Dispose();
        Assert.Equal(["loaded", "buyoffer 2", "buyoffer 2", "close ", "gone", "unknown-webview-error", "img-failed-to-load"], _heard[..7]);

        bool IsWide() => Runtime.Scenes.FindFirst<PopupCanvas>()!.GetComponentsInChildren<Text>().Any(static text => text.Value == "Wide");
    }

    private static string? ReadFirst(WebView view) => view.GetComponentsInChildren<Text>().Select(static text => text.Value).FirstOrDefault();

    private static void Press(UiBehaviour view, string text)
    {
        var button = view.GetComponentsInChildren<Text>().Single(shown => shown.Value == text).GetComponentInParent<Button>()!;
        if (button.Interactable)
            button.OnClick.Invoke();
    }

    private WebView Make()
    {
        var view = Make<WebView>();
        view.Schemes.Add("yarvo-claim");
        view.OnPageLoad += address => _heard.Add("there " + Path.GetFileName(address));
        view.OnPageLoadFail += address => _heard.Add("missing " + Path.GetFileName(address));
        view.OnMessageReceived += message => _heard.Add($"{message.Scheme} {message.Path}");
        return view;
    }

    private int CountMissingPictures(ShownPage page)
    {
        Assert.True(Comes(() => page.MissingPictures.IsCompleted));
        return page.MissingPictures.Result;
    }

    private WebView Show(string body)
    {
        File.WriteAllText(Path.Combine(Folder, "news.html"), $"<html><body>{body}</body></html>");
        var view = Make();
        view.Load(Path.Combine(Folder, "news.html"));
        Assert.True(Comes(() => _heard.Count > 0));
        Wait(0.1);
        return view;
    }
}
