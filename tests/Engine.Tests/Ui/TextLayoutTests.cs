/*
 * Checks line breaks, reading direction, tags, fitting and overflow of the text layout. Most tests
 * go through Arrange, which sets the text at size 10 and then arranges it in a box, and compare
 * the lines or the glyphs with plain strings. This works because the glyph numbers of the test
 * font are the character codes. In that font a Latin letter is 0.55 and a Chinese character 1
 * times the font size wide, so widths in the test data can be checked by counting.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class TextLayoutTests
{
    private static readonly FixedGlyphs Font = new();

    /// <summary>
    /// In the case with the measure word, the first four characters take 35.5 units and the fifth
    /// would end at 45.5, just beyond 45; the number then moves to the next line with it. In the
    /// case with accents, each accent takes 5.5 units as well, so a break by width alone would part
    /// the second letter from its accent.
    /// </summary>
    [Theory]
    [InlineData("一二三四五", 45, "一二三四|五")]
    [InlineData("一二三，四五", 35, "一二|三，四|五")] // a comma never begins a line
    [InlineData("一二「三四", 35, "一二|「三四")] // an opening bracket never ends a line
    [InlineData("一二三4只五", 45, "一二三|4只五")] // a number keeps its measure word
    [InlineData("one two three", 45, "one two|three")]
    [InlineData("a\n\nb", 100, "a||b")]
    [InlineData("unbreakable", 30, "unbre|akabl|e")]
    [InlineData("e\u0301e\u0301e\u0301", 18, "e\u0301|e\u0301|e\u0301")] // an accent stays with its letter
    public void LinesEndWhereTheScriptAllows(string text, float width, string expected)
    {
        Assert.Equal(expected, Lines(Arrange(text, width)));
    }

    /// <summary>
    /// In the first case eight characters would fit, which would leave only one and its exclamation
    /// mark for the second line. The break moves forward to balance the two lines.
    /// </summary>
    [Theory]
    [InlineData("一二三四五六七八九！", 85, "一二三四五|六七八九！")]
    [InlineData("一二三四五六\n七！", 85, "一二三四五六|七！")] // a line break in the text itself stays where it is
    [InlineData("one two three four a", 85, "one two three|four a")]
    public void NoCharacterIsLeftAloneInCentredText(string text, float width, string expected) =>
        Assert.Equal(expected, Lines(Arrange(text, width, alignment: LayoutAlignment.MiddleCenter)));

    /// <summary>Players may write right-to-left texts even while the game's language is English.</summary>
    [Theory]
    [InlineData("a \u05d0\u05d1 \u05d2\u05d3! 12", "a \u05d3\u05d2 \u05d1\u05d0! 12")] // Hebrew
    [InlineData("\u05d0\u05d1 12:30, \u05d2\u05d3", "\u05d3\u05d2 ,12:30 \u05d1\u05d0")]
    [InlineData("\u05d0 1 \u05d1 2 c \u05d2", "\u05d1 1 \u05d0 2 c \u05d2")]
    [InlineData("(\u05d0\u05d1) \u05d2\u05d3", "(\u05d1\u05d0) \u05d3\u05d2")]
    [InlineData("\u0628\u062a\u0661\u0662", "\u062a\u0628\u0661\u0662")] // Arabic with digits, which are read from left to right
    public void WordsThatAreReadFromTheRightStandSo(string text, string expected)
    {
        var glyphs = Arrange(text, 1000).Glyphs.ToArray();
        // Glyphs stay in the order of the text; only their positions follow the reading direction.
        // Sorting by X therefore gives what a reader sees.
        Assert.Equal(text, string.Concat(glyphs.Select(static glyph => (char)glyph.Glyph)));
        Assert.Equal(expected, string.Concat(glyphs.OrderBy(static glyph => glyph.Position.X).Select(static glyph => (char)glyph.Glyph)));
    }

    [Fact]
    public void ANumberAtTheBeginningOfALineGoesOnWithWordsThatAreReadFromTheRight()
    {
        // The first five letters take 27.5 of the 28 units, so the number begins the second line.
        // It still belongs to the right-to-left run from the line before and has to stand to the
        // right of the last letter.
        var layout = Arrange("\u05d0\u05d1\u05d0\u05d1\u05d0 12 \u05d2", 28);
        var last = layout.Glyphs[layout.Lines[1].FirstGlyph..].ToArray();
        Assert.Equal("\u05d2 12", string.Concat(last.OrderBy(static glyph => glyph.Position.X).Select(static glyph => (char)glyph.Glyph)));
    }

    [Fact]
    public void TagsChangeWhatTheyEncloseAndUnknownOnesStay()
    {
        var layout = Arrange("a<size=20>b<color=#f00>c</color></size><size=50%>d</size><b>e</b><3><s>f</s>", 1000);
        var glyphs = layout.Glyphs.ToArray();

        // The tag <3> is unknown and stays as three glyphs, which is why the struck letter f has
        // index 8.
        Assert.Equal("abcde<3>f", string.Concat(glyphs.Select(glyph => (char)glyph.Glyph)));
        // A size in percent refers to the size around the tag: 50% of 10 is 5.
        Assert.Equal([10, 20, 20, 5, 10], glyphs.Take(5).Select(glyph => glyph.Size));
        Assert.Equal(new Color32(255, 0, 0), glyphs[2].Color);
        Assert.Null(glyphs[3].Color);
        Assert.Equal([4], glyphs.Index().Where(item => item.Item.IsBold).Select(item => item.Index));
        Assert.Equal([8], glyphs.Index().Where(item => item.Item.IsStruck).Select(item => item.Index));
    }

    [Fact]
    public void WhatSomebodyElseHasWrittenHoldsNoTags()
    {
        var layout = Arrange($"<b>{Text.Escape("<b>a</b> < b")}</b>", 1000);
        Assert.Equal("<b>a</b> < b", string.Concat(layout.Glyphs.ToArray().Select(static glyph => (char)glyph.Glyph)));
    }

    [Fact]
    public void TheBestSizeIsTheLargestThatFitsWithoutSplittingWords()
    {
        var layout = new TextLayout();
        layout.SetText("word word", new TextSettings(10), Font);

        // The text takes two lines; each is 2.2 times as wide as the font size and 1.12 times as high.
        Assert.Equal(40, layout.FindBestSize(new Vector2(90, 90), 5, 80));
        // Nothing fits here, and the lower limit is the answer.
        Assert.Equal(5, layout.FindBestSize(new Vector2(3, 3), 5, 80));
    }

    [Fact]
    public void TextWithoutRoomEndsInDots()
    {
        var layout = Arrange("一二三四五六七八九", 40, TextOverflow.Ellipsis, height: 24);
        Assert.Equal(2, layout.Lines.Count);
        // Two lines of 11.2 fit into the height of 24. On the second, two characters and three
        // dots take 36.5 units, and a third character would need 46.5.
        Assert.Equal("一二三四五六...", string.Concat(layout.Glyphs.ToArray().Select(glyph => (char)glyph.Glyph)));
        Assert.True(layout.Size.X <= 40);
    }

    [Fact]
    public void ForcedRightToLeftOnlyMirrorsThePlaces()
    {
        var layout = new TextLayout();
        layout.SetText("ab", new TextSettings(10, LayoutAlignment.UpperLeft, IsRightToLeft: true), Font);
        layout.Arrange(new Vector2(100, 20));
        // The first letter moves to the right of the second, but the pair still begins at the left
        // edge, as the alignment asks.
        Assert.Equal([5.5f, 0], layout.Glyphs.ToArray().Select(glyph => glyph.Position.X));
    }

    /// <summary>
    /// Shows the lines joined by bars. The space at which a line breaks belongs to no line's
    /// glyphs, and an empty line leaves two bars side by side.
    /// </summary>
    private static string Lines(TextLayout layout) => string.Join('|', layout.Lines.Select(line =>
        string.Concat(Enumerable.Range(line.FirstGlyph, line.GlyphCount).Select(i => (char)layout.Glyphs[i].Glyph))));

    private static TextLayout Arrange(
        string text, float width, TextOverflow overflow = TextOverflow.Overflow, float height = 1000, LayoutAlignment alignment = LayoutAlignment.UpperLeft)
    {
        var layout = new TextLayout();
        layout.SetText(text, new TextSettings(10, alignment, Overflow: overflow), Font);
        layout.Arrange(new Vector2(width, height));
        return layout;
    }
}
