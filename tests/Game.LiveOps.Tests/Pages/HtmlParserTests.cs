/*
 * Checks how markup becomes a tree of boxes, how attributes are read and how character references
 * are decoded. Parse runs the parser on a string, and Show turns the resulting tree back into one
 * line of text, so a whole tree is compared as a string. The last test leaves single rows behind
 * and drives the parser past its limits on levels, elements and characters.
 */
using Game.LiveOps.Pages;

namespace Game.LiveOps.Tests.Pages;

/// <summary>
/// Text that is left over when the input ends goes to the root even if an element is still open, so
/// "&lt;p&gt;hello" gives an empty p followed by the text. A closing tag of an ancestor also closes
/// what is open inside it.
/// </summary>
public sealed class HtmlParserTests
{
    // The expected elements are written as "name(children)", texts in quotes.
    [Theory]
    [InlineData("", "")]
    [InlineData("abc", "'abc'")]
    [InlineData("<p>hello", "p() 'hello'")]
    [InlineData("<div><p>a</div>b", "div(p('a')) 'b'")]
    [InlineData("<div><b>x</i>y</div>", "div(b('x') 'y')")]
    [InlineData("<p>a < b", "p('a ') '< b'")]
    [InlineData("<p>a < b</p>", "p('a < b')")]
    [InlineData("<p>a <", "p('a ') '<'")]
    [InlineData("a<!", "'a' '<!'")]
    [InlineData("<p><br>a<img src=a>b<x/>c</p>", "p(br() 'a' img() 'b' x() 'c')")]
    [InlineData("</br><p>a</p>", "p('a')")]
    [InlineData("<!-- a <b> -->c", "'c'")]
    [InlineData("<!-- a <b>c</b>", "'-- a ' b('c')")]
    [InlineData("<!DOCTYPE html><p>a</p>", "p('a')")]
    [InlineData("<style>p{color:#f00}</style>", "style('p{color:#f00}')")]
    [InlineData("<STYLE>p>a{}</Style>b", "style('p>a{}') 'b'")]
    [InlineData("<style>p{}", "style()")]
    [InlineData("<script>if (a<b) c('<p>')</script><p>d</p>", "script() p('d')")]
    [InlineData("</p></p>a", "'a'")]
    public void Markup_becomes_a_tree(string html, string tree) => Assert.Equal(tree, Show(Parse(html)));

    /// <summary>
    /// A repeated name keeps its last value, whatever its case. A name without "=" takes the next
    /// word as its value, so "disabled id=x" is one attribute.
    /// </summary>
    [Theory]
    [InlineData("<a href='x' HREF=\"y\">", "href=y")]
    [InlineData("<a title=a&amp;b>", "title=a&b")]
    [InlineData("<button disabled id=x>", "disabled=id=x")]
    [InlineData("<a b = 'c d' e>", "b=c d;e=")]
    [InlineData("<a b='c>", "b=c")]
    [InlineData("<img src=a.png/>", "src=a.png")]
    public void Attributes_are_read(string html, string attributes) =>
        Assert.Equal(attributes, string.Join(';', Parse(html).Boxes[0].HtmlTag!.Attributes.Select(static pair => $"{pair.Key}={pair.Value}")));

    /// <summary>
    /// Decoding runs once, so "&amp;amp;amp;" stops at "&amp;amp;". Names depend on case, and
    /// unknown ones stay as written.
    /// </summary>
    [Theory]
    [InlineData("&#65;&#x41;&#X41", "AAA")]
    [InlineData("&#x110000;&#65;", "A")]
    [InlineData("&#xD800;", "")]
    [InlineData("&#;", "\0")]
    [InlineData("&#128512;", "😀")]
    [InlineData("&epsilon;&thetasym;&EPSILON;", "εϑ&EPSILON;")]
    [InlineData("a&nbsp;b&trade;", "a b™")]
    [InlineData("&Agrave;&agrave;&apos;", "Àà'")]
    [InlineData("&amp;amp; &amp;lt; &lt;&gt;&quot;", "&amp; &lt; <>\"")]
    [InlineData("&zwj;&ensp;", "&zwj;&ensp;")]
    [InlineData("a & b; &", "a & b; &")]
    public void Character_references_are_decoded(string text, string decoded) => Assert.Equal(decoded, HtmlUtils.DecodeHtml(text));

    [Fact]
    public void A_page_has_bounds_and_what_follows_a_deep_place_stands_where_it_should()
    {
        var deep = Parse(string.Concat(Enumerable.Repeat("<div>", 500)) + string.Concat(Enumerable.Repeat("</div>", 500)) + "<p>a</p>");
        Assert.Equal("p('a')", Show(deep.Boxes[1]));
        Assert.Equal(HtmlParser.MostLevels + 1, Depth(deep));

        // Beyond the last level an element stays empty and its text follows it, but a style keeps
        // its text.
        var styled = Show(Parse(string.Concat(Enumerable.Repeat("<div>", HtmlParser.MostLevels)) + "<style>p{}</style><p>a</p>"));
        Assert.Contains("div(style('p{}') p() 'a')", styled);

        Assert.Equal(HtmlParser.MostElements, Parse(string.Concat(Enumerable.Repeat("<b>a</b>", 5000))).Boxes.Count);
        Assert.Equal(HtmlParser.MostCharacters, Parse(new string('a', 1_000_000)).Boxes[0].Text!.Value.Length);

        static int Depth(CssBox box) => box.Boxes.Count == 0 ? 0 : 1 + box.Boxes.Max(Depth);
    }

    private static CssBox Parse(string html) => HtmlParser.ParseDocument(html, new CssValueParser(null, default));

    /// <summary>
    /// The root has neither tag nor text, so only its children are written.
    /// </summary>
    private static string Show(CssBox box)
    {
        var children = string.Join(' ', box.Boxes.Select(Show));
        return box.HtmlTag != null ? $"{box.HtmlTag.Name}({children})" : box.Text != null ? $"'{box.Text}'" : children;
    }
}
