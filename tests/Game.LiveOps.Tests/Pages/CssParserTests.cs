/*
 * Checks how CssParser reads declarations and style sheets, and how CssData stores the rules and
 * finds them again. Declarations are compared as text in the order in which the parser yields
 * them. Sheets are parsed into a CssData, and Show then looks up blocks by class and medium and
 * writes them in a short notation. The parsers get no adapter, so colour names are unknown to
 * them.
 */
using System.Numerics;
using Game.LiveOps.Pages;

namespace Game.LiveOps.Tests.Pages;

public sealed class CssParserTests
{
    private static readonly Vector2 Canvas = new(1080, 2340);

    /// <summary>
    /// A value that is not understood drops its declaration without harming its neighbours: "color:
    /// red" vanishes, though background-color keeps the name unchecked. Shorthands are spread over
    /// the sides as in CSS, so padding 1px 2px 3px gives top 1, right and left 2, bottom 3, while
    /// five values give nothing. A font needs a size: "font: arial" is dropped whole. Semicolons
    /// inside url(...) do not end a declaration, as the data: case shows.
    /// </summary>
    [Theory]
    [InlineData("color: red", "")]
    [InlineData("color: #F00; background-color: red", "Color=#f00 BackgroundColor=red")]
    [InlineData("color: #F00 !important", "Color=#f00")]
    [InlineData("width: 10; height: 5", "")]
    [InlineData("width: 100; height: auto", "Width=100 Height=auto")]
    [InlineData("margin: 1em 2em", "MarginTop=1em MarginRight=2em MarginBottom=1em MarginLeft=2em")]
    [InlineData("padding: 1px 2px 3px", "PaddingTop=1px PaddingRight=2px PaddingBottom=3px PaddingLeft=2px")]
    [InlineData("padding: 1px 2px 3px 4px 5px", "")]
    [InlineData("border-left: 1px solid #ccc", "BorderLeftWidth=1px BorderLeftStyle=solid BorderLeftColor=#ccc")]
    [InlineData("border-top: solid thick", "BorderTopWidth=thick BorderTopStyle=solid")]
    [InlineData("font: italic bold 12px/30px Georgia, serif", "FontFamily=georgia FontStyle=italic FontWeight=bold FontSize=12px LineHeight=30px")]
    [InlineData("font: 12px/1.5 arial", "FontFamily=arial FontSize=12px LineHeight=1.5")]
    [InlineData("font: 12px arial", "FontFamily=arial FontSize=12px")]
    [InlineData("font: arial", "")]
    [InlineData("font-family: \"Big Cat\", serif", "FontFamily=big cat")]
    [InlineData("font-family: ,", "FontFamily=inherit")]
    [InlineData("background-image: URL('images/A.png')", "BackgroundImage=images/A.png")]
    [InlineData("background-image: url(data:image/png;base64,AA); left: 1%", "BackgroundImage=data:image/png;base64,AA Left=1%")]
    [InlineData("text-shadow: 1px 2px #000", "TextShadowTopX=1px TextShadowTopY=2px TextShadowTopColor=#000")]
    [InlineData("text-shadow: none", "")]
    [InlineData("x: y; left", "")]
    [InlineData(" Left : 5% ;;top:3%", "Left=5% Top=3%")]
    public void Declarations_are_read(string source, string expected) =>
        Assert.Equal(expected, string.Join(' ', new CssParser(null, Canvas).ParseDeclarations(source).Select(static pair => $"{pair.Key}={pair.Value}")));

    // The expected rules are written as "class|selector around it:value of left".
    [Theory]
    [InlineData("h1, H2 { left: 1% }", "h1 h2", "h1:1% h2:1%")]
    [InlineData("div>p{ left: 1% }", "p", "p|div > :1%")]
    [InlineData("ul li a { left: 1% }", "a", "a|li ul :1%")]
    [InlineData("a > b > c { left: 1% }", "c", "c|b > a :1%")]
    [InlineData("a:link { left: 1% } a:visited { left: 2% } br:before { left: 2% } :focus { left: 2% }", "a br", "a:1%")]
    [InlineData("a:hover { left: 1% }", "a", "a|:hover:1%")]
    [InlineData("::selection { left: 1% }", "selection ::selection", "::selection:1%")]
    [InlineData("/* a */ p { left: 1% } /* b", "p", "p:1%")]
    [InlineData("<!-- p { left: 1% } -->", "p", "p:1%")]
    [InlineData("p { left: 1% } b p { left: 2% } p { left: 3% }", "p", "p:3% p|b :2%")]
    [InlineData("b p { left: 2% } p { left: 1% }", "p", "p:1% p|b :2%")]
    [InlineData("@import url(a.css); p { left: 1% }", "p", "p|url(a.css); @import :1%")]
    [InlineData("@supports (x) { p { left: 1% } }", "p", "p:1%")]
    [InlineData("p { left: 1%", "p", "")]
    [InlineData("} p { left: 1% } }", "p", "p:1%")]
    [InlineData("@media (orientation: landscape) { p { left: 2% } } p { left: 1% }", "p", "p:2%")]
    [InlineData("@charset 'utf-8'; @media (orientation: landscape) { p { left: 2% } }", "p", "p:2%")]
    [InlineData("@media (orientation: portrait) { p { left: 2% } } p { left: 1% }", "p", "p:1%")]
    [InlineData("@media (orientation:landscape) { p { left: 2% } }", "p", "")]
    [InlineData("@media screen and (orientation: landscape) { p { left: 2% } }", "p", "")]
    [InlineData("@media landscape { p { left: 2% } b { left: 3% }", "p b", "p:2% b:3%")]
    [InlineData("@media } p { left: 1% }", "p", "p:1%")]
    [InlineData("@media", "p", "")]
    public void Style_sheets_are_read_for_a_wide_screen(string sheet, string classes, string expected)
    {
        // The last part of a selector names the block and the others become its conditions, from
        // the inside out: "ul li a" is filed under a, with li before ul. Rules with equal
        // conditions merge, the later value winning, so 1% and then 3% for p leaves one block with
        // 3%. The block without conditions comes first, wherever it stood in the sheet.
        var cssData = new CssData();
        new CssParser(null, Canvas).ParseStyleSheet(cssData, sheet, "landscape");
        // The lookup uses the general medium because rules for the requested orientation are filed
        // there. They also beat general rules that follow them: 2% for landscape stays although p
        // is set to 1% afterwards. Rules for portrait are left out.
        Assert.Equal(expected, Show(cssData, classes, CssData.All));
    }

    [Fact]
    public void Rules_are_found_by_medium_and_a_copy_stands_for_itself()
    {
        var cssData = CssData.Parse(null, "h1 { left: 1% } @media screen and (max-width: 600px) { p { left: 2% } }", Canvas);
        // Rules without a medium are found under any orientation asked for, as h1 is under
        // portrait. The p rule is found under "screen" as well as under the general medium, and
        // the case of the class does not matter. A class without rules gives an empty text.
        Assert.Equal(("h1:1%", "p:2%", "p:2%", ""), (Show(cssData, "h1", "portrait"), Show(cssData, "P", "screen"), Show(cssData, "p", CssData.All), Show(cssData, "h2", "portrait")));

        var copy = cssData.Clone();
        // This changes h1 and adds h2 in the copy; if the two shared blocks or lists, the original
        // would show 5% or an h2 as well.
        new CssParser(null, Canvas).ParseStyleSheet(copy, "h1 { left: 5% } h2 { left: 5% }", "portrait");
        Assert.Equal(("h1:1%", "h1:5% h2:5%"), (Show(cssData, "h1 h2", CssData.All), Show(copy, "h1 h2", CssData.All)));
    }

    /// <summary>
    /// One class can have several blocks, one for each set of conditions, so they are flattened
    /// into a single line. The bar appears only where there is a condition, and a block that does
    /// not set left ends in an empty value.
    /// </summary>
    private static string Show(CssData cssData, string classes, string media) =>
        string.Join(' ', classes.Split(' ').SelectMany(name => cssData.GetCssBlock(name, media)).Select(static block =>
        {
            var condition = string.Concat(block.Selectors) + (block.Hover ? ":hover" : "");
            return $"{block.Class}{(condition == "" ? "" : "|")}{condition}:{block.Properties.GetValueOrDefault(CssProperty.Left)}";
        }));
}
