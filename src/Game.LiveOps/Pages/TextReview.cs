/*
 * Walks the box tree of a page and sorts its texts and countdowns into areas, where one area holds
 * what fills the same rectangle. Review passes the current area down: filling elements keep it,
 * other displayed elements open a new one, and null marks content that is not displayed.
 * ReviewArea then reports texts of one area that share an alignment. An instance serves one Run,
 * since _top is never emptied.
 */
using System.Runtime.InteropServices;

namespace Game.LiveOps.Pages;

/// <summary>Finds texts of a popup with a fixed layout that players cannot read, because they are not displayed or lie on each other.</summary>
/// <param name="report">Takes the index in the page and the problem.</param>
internal sealed class TextReview(Action<int, string> report)
{
    private const int LongestQuote = 30;

    private readonly List<CssBox> _top = [];

    public void Run(CssBox page)
    {
        Review(page, null);
        // Must come after the walk, which fills _top.
        ReviewArea(_top);
    }

    /// <param name="area">The texts and countdowns that fill the same area as the box; null if the box is not displayed.</param>
    private void Review(CssBox box, List<CssBox>? area)
    {
        foreach (var child in box.Boxes.Where(static child => !child.IsHidden))
        {
            // Text boxes are handled first, as the tag is read without a null check below.
            if (child.Text != null)
                ReviewText(child, area);
            else if (!PopupConfigBuilder.Elements.Contains(child.HtmlTag!.Name))
                Review(child, null);
            else if (Fills(child))
                ReviewElement(child, area ?? _top);
            else
                ReviewOwnArea(child);
        }
    }

    private void ReviewOwnArea(CssBox box)
    {
        var area = new List<CssBox>();
        ReviewElement(box, area);
        ReviewArea(area);
    }

    private void ReviewElement(CssBox box, List<CssBox> area)
    {
        if (box.HasAttribute("enddatetime"))
            area.Add(box);

        Review(box, area);
    }

    private void ReviewText(CssBox text, List<CssBox>? area)
    {
        if (string.IsNullOrWhiteSpace(text.WordsText))
            return;

        if (area != null)
            area.Add(text);
        else if (text.ParentBox!.Is("body"))
            report(FindIndex(text), $"{Quote(text)} is not shown. It needs an element around it, such as <p>.");
    }

    private void ReviewArea(List<CssBox> area)
    {
        foreach (var pile in area.GroupBy(static text => (text.TextAlign is "" ? "left" : text.TextAlign, text.VerticalAlign is "baseline" ? "top" : text.VerticalAlign)))
        {
            // Piles of countdowns alone are skipped, as only a text has an index to report.
            if (pile.Skip(1).FirstOrDefault() is { } second && pile.FirstOrDefault(static text => text.Text != null) is { } written)
                report(FindIndex(written), $"{Quote(pile.First())} and {Quote(second)} lie on each other, as texts do not flow in a page with absolute positions. Give each an element with a position of its own.");
        }
    }

    /// <summary>
    /// Right and bottom count only for absolute boxes: "right: 10px" opens a new area with
    /// "position: absolute", but not without it.
    /// </summary>
    private static bool Fills(CssBox box) =>
        box is { Width: "auto", Height: "auto", Left: "auto", Top: "auto", BackgroundImage: "none", BackgroundImagePortrait: "none", BackgroundImageLandscape: "none" }
        && (box.Position != "absolute" || (string.IsNullOrEmpty(box.Right) && string.IsNullOrEmpty(box.Bottom)));

    private static string Quote(CssBox text) => text.Text == null ? "a countdown" : text.WordsText is { Length: > LongestQuote } words ? $"\"{words[..LongestQuote]}…\"" : $"\"{text.WordsText}\"";

    /// <summary>
    /// Skips leading white space: a text that starts at 40 with a line break and two spaces gives
    /// 43.
    /// </summary>
    private static int FindIndex(CssBox text) => MemoryMarshal.TryGetString(text.Text!.Value, out var page, out var start, out _) ? start + page.AsSpan(start).IndexOfAnyExcept(" \r\n\t") : 0;
}
