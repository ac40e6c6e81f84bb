/*
 * Runs the review of a page and compares the problems it reports with the mistakes put into small
 * pages. Review wraps styles and body in a page whose lines are fixed, so that the line number of
 * a problem can be checked too. Popups with absolute positions follow stricter rules than popups
 * whose texts flow, and both kinds are covered. Most checks demand exactly one problem, so a
 * second, unwanted complaint fails them as well.
 */
using Game.LiveOps.Pages;

namespace Game.LiveOps.Tests.Pages;

/// <summary>Authors of pages read what players would not see, and nothing about pages without mistakes.</summary>
public sealed class PageReviewTests
{
    /// <summary>
    /// Review adds this link to its pages. Without a link a popup is blamed for having none, and
    /// its absolute position makes the review apply the rules for placed elements.
    /// </summary>
    private const string Close = "<a href='popuptool://close' style='position: absolute; left: 90%; top: 0%; width: 10%; height: 10%'></a>";

    /// <summary>
    /// These rows are the neighbours of the mistakes below. A shadow without blur, a turn to the
    /// right and an alpha of 255 pass, for example, and texts may share a page when vertical-align
    /// or left moves them apart.
    /// </summary>
    [Theory]
    [InlineData(".a, .b { width: 10% }", "<div class='a'><p class='b'>One</p></div>")]
    [InlineData(".card .inner { top: 50% } .card > .inner { left: 50% }", "<div class='card'><p class='inner'>One</p></div>")]
    [InlineData(".card .inner { top: 50% } .gold { width: 50% }", "<div class='card'><div class='card gold'></div><p class='inner'>One</p></div>")]
    [InlineData("@media (orientation: portrait) { .high { display: none } } @media landscape { .wide { display: none } }", "<p class='high'>One</p><p class='wide'>Two</p>")]
    [InlineData("/* .a.b { colour: red } */ p { text-shadow: 1px 1px #000, -1px 1px #000; color: rgba(0, 0, 0, 255); transform: rotate(15deg) }", "<p>One</p>")]
    [InlineData(".big { font-size: 9vh }", "<div class='big'><span class='timer' endDateTime='2027-01-01T00:00Z'></span></div><a id='trigger-offer-1' style='left: 10%'>Buy</a>")]
    [InlineData(".low { vertical-align: bottom } .right { left: 50% }", "<div><p>One</p><p class='low'>Two</p><p class='right'>Three</p></div>")]
    [InlineData(".old { left: 50% }", "<p>300</p><p class='old'><s>500</s></p>")]
    public void Pages_without_mistakes_are_not_blamed(string styles, string body) => Assert.Empty(Review(styles, body));

    /// <summary>
    /// Small differences decide here. "(orientation: portrait)" is known with its space and unknown
    /// without it, and alpha counts up to 255, so 0.8 is nearly transparent. The rule ".card
    /// .inner" works inside class="card" but not inside class="card gold".
    /// </summary>
    [Theory]
    [InlineData("@media (orientation:portrait) { p { top: 9% } }", "<p>One</p>", "\"@media (orientation:portrait)\" applies to no window.")]
    [InlineData("@media screen and (min-width: 600px) { p { top: 9% } }", "<p>One</p>", "\"@media screen and (min-width: 600px)\" applies to no window.")]
    [InlineData("@font-face { font-family: own }", "<p>One</p>", "Pages know no \"@font-face\".")]
    [InlineData("p { color: rgba(255, 255, 255, 0.8) }", "<p>One</p>", "\"color: rgba(255, 255, 255, 0.8)\" is nearly transparent")]
    [InlineData("p { text-shadow: 2px 2px 4px #000 }", "<p>One</p>", "\"text-shadow: 2px 2px 4px #000\" is no shadow")]
    [InlineData("p { transform: rotate(-15deg) }", "<p>One</p>", "\"transform: rotate(-15deg)\" does not work")]
    [InlineData(".a.b { top: 9% }", "<p class='a b'>One</p>", "\".a.b\" applies to nothing.")]
    [InlineData("p, p:first-child { top: 9% }", "<p>One</p>", "\"p:first-child\" applies to nothing.")]
    [InlineData("div#a { top: 9% }", "<div id='a'>One</div>", "\"div#a\" applies to nothing.")]
    [InlineData(".gold { width: 90% } .card .inner { top: 9% }", "<div class='card gold'><p class='inner'>One</p></div>", "\".card .inner\" does not apply inside class=\"card gold\"")]
    [InlineData(".a { top: 9% }", "<p class='a b'>One</p>", "There are no styles for \"b\"")]
    [InlineData("", "<p>One<br>and two</p>", "\"One\" and \"and two\" lie on each other")]
    [InlineData("", "<p>Now 300 and not <s>500</s></p>", "\"Now 300 and not\" and \"500\" lie on each other")]
    [InlineData("", "<div><p>One</p><p>Two</p></div>", "\"One\" and \"Two\" lie on each other")]
    [InlineData("", "<p>Ends in <span class='timer' endDateTime='2027-01-01T00:00Z'></span></p>", "\"Ends in\" and a countdown lie on each other")]
    [InlineData("", "One", "\"One\" is not shown.")]
    [InlineData("", "<ul></ul>", "Popups with absolute positions show no <ul>")]
    [InlineData(".big { top: 9% }", "<span class='timer big' endDateTime='2027-01-01T00:00Z'></span>", "A countdown needs class=\"timer\"")]
    [InlineData("", "<a id='go' href='popuptool://shop'>Shop</a>", "A tap on \"go\" does nothing")]
    public void Mistakes_in_popups_are_told_with_their_line(string styles, string body, string told)
    {
        var problem = Assert.Single(Review(styles, body));
        Assert.Contains(told, problem.Text);
        Assert.Equal(styles.Length > 0 && !told.Contains("no styles") && !told.Contains("countdown") ? 1 : 3, problem.Line);
    }

    /// <summary>Texts flow in a popup without absolute positions, so lists, line breaks and ids are no mistakes there.</summary>
    [Fact]
    public void A_popup_whose_texts_flow_may_contain_what_news_contain()
    {
        // With no absolute position in it, the page may use the line break, the list and the id
        // that the rows above are blamed for.
        const string page = "<h1>News</h1><p>One<br>and <b>two</b></p><ul><li>Three</li></ul><a id='go' class='button yellow' href='popuptool://shop'>Shop</a>";
        Assert.Empty(new PageReview("a.html", page, isPopup: true, []).Run());
        Assert.Contains("no link", Assert.Single(new PageReview("a.html", "<p>One</p>", isPopup: true, []).Run()).Text);
        // 300,000 letters are more than 256 KB, which is 262,144 bytes. The text has no link
        // either, yet only its size is told.
        Assert.Contains("more than 256 KB", Assert.Single(new PageReview("a.html", new string('a', 300_000), isPopup: true, []).Run()).Text);
    }

    /// <summary>
    /// The close link added behind each element keeps the review from also missing a link, so the
    /// one problem left belongs to the element.
    /// </summary>
    [Theory]
    [InlineData("<script>if (1 < 2) go();</script>", "Scripts do not run.")]
    [InlineData("<link rel='stylesheet' href='style.css'>", "Other files have no effect")]
    [InlineData("<img>", "A picture needs a src.")]
    [InlineData("<img src='http://example.org/a.png'>", "\"http://example.org/a.png\" is not loaded")]
    [InlineData("<button onclick='go()'>Shop</button>", "a button needs a href")]
    [InlineData("<a onclick='go()'>Shop</a>", "a link needs a href")]
    [InlineData("<a href=shop>Shop</a>", "\"shop\" leads nowhere")]
    public void What_only_browsers_know_is_told(string element, string told) =>
        Assert.Contains(told, Assert.Single(new PageReview("a.html", $"{element}<a href='popuptool://close'>Close</a>", isPopup: true, []).Run()).Text);

    private static IReadOnlyList<ContentProblem> Review(string styles, string body) =>
        new PageReview("a.html", $"<html><head><style>{styles}</style></head>\n<body>\n{body}\n{Close}</body></html>", isPopup: true, []).Run();
}
