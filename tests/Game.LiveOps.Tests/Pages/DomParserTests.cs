/*
 * Reads small HTML pages with DomParser and checks the resulting tree of CssBox objects: computed
 * styles, fonts, shadows, words and the boxes themselves. Most cases mark one element with the id
 * "x", fetch it with Find and look at it or at its first child, which holds the text. For styles,
 * the style attribute beats HTML attributes such as width, and those beat class rules; an id rule
 * beats a class rule, even when the class rule comes later. The last test feeds in long, broken
 * pages and limits time and depth.
 */
using System.Diagnostics;
using System.Numerics;
using Game.LiveOps.Pages;

namespace Game.LiveOps.Tests.Pages;

public sealed class DomParserTests
{
    /// <summary>
    /// Taller than wide, so rules for portrait apply; one vh is 23 pixels here.
    /// </summary>
    private static readonly Vector2 Upright = new(1080, 2340);

    // The expected value is the one that the element with the id "x" has in the end.
    [Theory]
    [InlineData("<p id=x>", CssProperty.Display, "block")]
    [InlineData("<hr id=x>", CssProperty.Display, "block")]
    [InlineData("<b id=x>", CssProperty.FontFamily, "default")]
    [InlineData("<p id=x class=c style='left: 3%'></p><style>#x { left: 2% } .c { left: 1% }</style>", CssProperty.Left, "3%")]
    [InlineData("<p id=x class=c></p><style>#x { left: 2% } .c { left: 1% }</style>", CssProperty.Left, "2%")]
    [InlineData("<a id=x>", CssProperty.TextDecoration, "")]
    [InlineData("<a id=x>", CssProperty.Color, "black")]
    [InlineData("<a id=x href=y>", CssProperty.Color, "#0055bb")]
    [InlineData("<td id=x style='display:block'>", CssProperty.Display, "table-cell")]
    [InlineData("<div id=x style='display:none'>", CssProperty.Display, "none")]
    [InlineData("<div id=x align=Center>", CssProperty.VerticalAlign, "center")]
    [InlineData("<div id=x align=Center>", CssProperty.TextAlign, "")]
    [InlineData("<div id=x align=center>", CssProperty.TextAlign, "center")]
    [InlineData("<div id=x width=100>", CssProperty.Width, "100px")]
    [InlineData("<div id=x width=50%>", CssProperty.Width, "50%")]
    [InlineData("<div id=x width=10vw>", CssProperty.Width, "10vwpx")]
    [InlineData("<style>.c { width: 20px }</style><div id=x class=c width=10>", CssProperty.Width, "10px")]
    [InlineData("<style>.c { width: 20px }</style><div id=x class=c width=10 style='width: 30px'>", CssProperty.Width, "30px")]
    [InlineData("<table border=1><tr><td id=x>", CssProperty.BorderLeftWidth, "1px")]
    [InlineData("<table id=x border=0>", CssProperty.BorderLeftStyle, "none")]
    [InlineData("<div id=x border=0>", CssProperty.BorderLeftStyle, "solid")]
    [InlineData("<table cellpadding=3><tbody><tr><td id=x>", CssProperty.PaddingTop, "3px")]
    [InlineData("<iframe id=x src=a>", CssProperty.BorderTopColor, "#A0A0A0")]
    [InlineData("<font id=x color=RED>", CssProperty.Color, "red")]
    [InlineData("<div style='color: #f00; left: 1%'><b id=x>", CssProperty.Color, "#f00")]
    [InlineData("<div style='color: #f00; left: 1%'><b id=x>", CssProperty.Left, "auto")]
    [InlineData("<div style='left: 1%'><b id=x style='left: inherit'>", CssProperty.Left, "1%")]
    [InlineData("<style>p.b { left: 2% }</style><p id=x class='a b'>", CssProperty.Left, "2%")]
    [InlineData("<style>.a p { left: 2% }</style><div class=a><div><p id=x>", CssProperty.Left, "2%")]
    [InlineData("<style>.a > p { left: 2% }</style><div class=a><div><p id=x>", CssProperty.Left, "auto")]
    [InlineData("<style>.a p { left: 2% }</style><div class='a b'><p id=x>", CssProperty.Left, "auto")]
    [InlineData("<style>#a div.b p { left: 2% }</style><div id=a><div class=b><p id=x>", CssProperty.Left, "2%")]
    [InlineData("<style>p:hover { left: 2% }</style><p id=x>", CssProperty.Left, "auto")]
    [InlineData("<p id=x style='line-height: 2; text-indent: 2em; position: fixed; left: 3%'>", CssProperty.Left, "3%")]
    [InlineData("<style>@media (orientation: portrait) { p { left: 2% } } @media (orientation: landscape) { p { left: 3% } }</style><p id=x>", CssProperty.Left, "2%")]
    [InlineData("<p id=x style='corner-radius: 1px 2px 3px'>", CssProperty.CornerSeRadius, "3px")]
    [InlineData("<p id=x style='corner-radius: 1px 2px 3px'>", CssProperty.CornerSwRadius, "0")]
    public void Styles_come_from_sheets_attributes_and_elements_around(string html, CssProperty property, string expected) =>
        Assert.Equal(expected, Find(DomParser.Read(html, Upright), "x")![property]);

    /// <summary>
    /// Sizes start from 11 points: 2em gives 22, 150% gives 16.5, smaller takes off 2, and 12px
    /// becomes 9. A size as small as 0.5pt falls back to 11. In "1.2.5px" the part 2.5px is used,
    /// and 2.5 times 0.75 is 1.875. A size in vh is not converted to points, so 2vh stays 46. The
    /// shorthand in that last case has no size and is dropped whole, hence no italic or bold.
    /// </summary>
    [Theory]
    [InlineData("", 11, RFontStyle.Regular)]
    [InlineData("font-size: 2em", 22, RFontStyle.Regular)]
    [InlineData("font-size: 12px", 9, RFontStyle.Regular)]
    [InlineData("font-size: bold 12px", 9, RFontStyle.Regular)]
    [InlineData("font-size: 150%; font-style: oblique", 16.5, RFontStyle.Italic)]
    [InlineData("font-size: smaller; font-weight: bolder", 9, RFontStyle.Bold)]
    [InlineData("font-size: 0.5pt; font-weight: lighter", 11, RFontStyle.Regular)]
    [InlineData("font-size: 1.2.5px", 1.875, RFontStyle.Regular)]
    [InlineData("font-size: 2vh; font: italic 900 x", 46, RFontStyle.Regular)]
    public void Fonts_are_measured_in_points(string style, double size, RFontStyle fontStyle) =>
        Assert.Equal(new RFont("default", size, fontStyle), Find(DomParser.Read($"<div id=x style='{style}'>", Upright), "x")!.ActualFont);

    [Theory]
    [InlineData("1px 2px #000", false, 1, 2)]
    [InlineData("-1px -1px #000, 1px -1px #000, -1px 1px #000, 1px 1px #000", true, 1, 1)]
    [InlineData("50% 3 #000, 1px 1px #000", false, 0.5f, 3)]
    public void Text_has_the_shadow_of_what_is_around_it(string shadow, bool isOutline, float x, float y)
    {
        // The shadow is set on the div and read from the text inside b, so it has to be inherited
        // through two levels. Four shadows around the text, one per corner, count as an outline
        // with a single offset of 1, 1. In any other list the first shadow is taken, where 50%
        // becomes 0.5 and a bare 3 stays 3.
        var box = Find(DomParser.Read($"<div style='text-shadow: {shadow}'><b id=x>a</b></div>", Upright), "x")!;
        Assert.Equal(new RTextShadow(isOutline, "#000", new Vector2(x, y)), box.Boxes[0].TextShadows);
        // Without a declaration there is no shadow object at all.
        Assert.Null(DomParser.Read("a", Upright).TextShadows);
    }

    [Theory]
    [InlineData("<p id=x>Hello  big\nworld </p>", "Hello|big|world", "Hello big world")]
    [InlineData("<p id=x>well-known</p>", "well-|known", "well-known")]
    [InlineData("<p id=x>森林里 有狮子&amp;熊</p>", "森|林|里|有|狮|子|&熊", "森林里 有狮子&熊")]
    [InlineData("<p id=x style='white-space: pre'>a  b\r\nc</p>", "a|  |b|\n|c", "a  b\nc")]
    [InlineData("<p id=x style='white-space: pre-line'>a  b\nc</p>", "a|b|\n|c", "a b\nc")]
    [InlineData("<p id=x style='word-break: break-all'>abc</p>", "a|b|c", "abc")]
    [InlineData("<div id=x> </div>", "", "")]
    public void Texts_are_split_where_lines_may_break(string html, string words, string text)
    {
        // A hyphen stays with the word before it, and each Chinese character is a word of its own,
        // except that "&" clings to the one after it. Normally white space only separates words
        // and is no word itself. With pre, a run of blanks and a line break are words too, and
        // \r\n becomes \n; pre-line keeps just the breaks. WordsText puts the text together again
        // with single blanks, without one at the end.
        var box = Find(DomParser.Read(html, Upright), "x")!.Boxes[0];
        Assert.Equal((words, text), (string.Join('|', box.Words.Select(static word => word.Text)), box.WordsText));
    }

    [Fact]
    public void White_space_counts_between_words_only()
    {
        // Blank text between block elements makes no box, so the two paragraphs remain; between
        // inline elements it is a visible gap and gets a box, which makes three.
        Assert.Equal(2, Find(DomParser.Read("<div id=x>\n<p>a</p>\n<p>b</p>\n</div>", Upright), "x")!.Boxes.Count);
        Assert.Equal(3, Find(DomParser.Read("<div id=x><b>a</b> <b>b</b></div>", Upright), "x")!.Boxes.Count);
    }

    [Fact]
    public void Text_is_underlined_where_it_stands()
    {
        var box = Find(DomParser.Read("<p id=x style='text-decoration:underline'>a<b>b</b></p>", Upright), "x")!;
        // The underline moves from the element that declares it to the boxes that hold text, also
        // inside b. The elements p and b themselves report an empty value.
        Assert.Equal(("", "underline", "", "underline"), (Line(box), Line(box.Boxes[0]), Line(box.Boxes[1]), Line(box.Boxes[1].Boxes[0])));

        static string Line(CssBox box) => box[CssProperty.TextDecoration];
    }

    /// <summary>A parser that looks back or ahead once too often needs minutes for one of these pages, or runs out of stack or memory.</summary>
    [Fact]
    public void Hostile_pages_neither_stop_nor_delay_the_game()
    {
        string[] pieces =
        [
            "<", ">", "<!", "<!-", "<!-- ", "< ", "</", "<a ", "<div>", "</div>", "<p><b></p>", "<style>", "<script>", "<table border=1><tr><td>",
            "&", "&#", "&#1;", "&#x41", "&amp;", "a-", "狮", "1", "1.", ".", "1px ", "\"", "'", "=", "a=b ", "{", "}", "a{", "a{}", "a b{left:1%}",
            "div>", "div div>div{left:1%}", ",", "a,", ":", ";", "left:1%;", "font:1px a;", "font:1", "text-shadow:1px 1px #000,", "@", "@media", "@media{",
            "@media portrait ", "@media portrait{a{", "/*", "/**/", "*/", "url(", "data:image;", "border:1px solid #000;", "inherit ", "\0", "\r\n", "\ud800",
            "<br>", "<a style='left:1%'>", "<p class='a b c d e f g h'>",
        ];
        // The divs are never closed, so all 1900 paragraphs lie at least 60 levels deep.
        var elements = string.Concat(Enumerable.Repeat("<div>", 60)) + string.Concat(Enumerable.Repeat("<p class='a a a'>a</p>", 1900));
        // Each round adds two selectors that end in p or .a and thus concern each paragraph, but
        // ask for an ancestor such as p17 that does not exist. A naive match would climb the whole
        // chain of divs for 12000 selectors per paragraph.
        var rules = string.Concat(Enumerable.Range(0, 6000).Select(static i => $"p{i} p,p{i} .a{{left:1%}}"));
        var pages = pieces.Select(Repeat)
            .SelectMany(static text => new[] { text, $"<style>{text}</style><p>a</p>", $"<style>p{{{text}}}</style><p>a</p>", $"<p style=\"{text}\">a</p>" })
            .Append($"<style>{rules}</style>{elements}");
        foreach (var page in pages)
        {
            var watch = Stopwatch.StartNew();
            var levels = CountLevels(DomParser.Read(page, Upright));
            // The limit on nesting also keeps CountLevels, which is recursive, from running out of
            // stack; the 3 allows for boxes that are added around the parsed elements.
            Assert.InRange(levels, 1, HtmlParser.MostLevels + 3);
            // The slice is evaluated even when the check passes, so a page must have at least 40
            // characters.
            Assert.True(watch.Elapsed < TimeSpan.FromMinutes(1), page[..40]);
        }

        // Forty repetitions fewer than would fit leave at least 40 characters for the tags put
        // around the text, of which the longest set takes 26, so the page stays within
        // MostCharacters.
        static string Repeat(string piece) => string.Concat(Enumerable.Repeat(piece, HtmlParser.MostCharacters / piece.Length - 40));
        // A box without children adds 0 to its own 1, because DefaultIfEmpty supplies a zero for
        // Max.
        static int CountLevels(CssBox box) => 1 + box.Boxes.Select(CountLevels).DefaultIfEmpty().Max();
    }

    /// <summary>
    /// Searches depth first and stops at the first match, as Select runs only as far as
    /// FirstOrDefault asks. The result is null when no box has the id.
    /// </summary>
    private static CssBox? Find(CssBox box, string id) =>
        box.GetAttribute("id") == id ? box : box.Boxes.Select(child => Find(child, id)).FirstOrDefault(static found => found != null);
}
