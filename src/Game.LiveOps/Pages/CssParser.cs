using System.Numerics;
using System.Text;

namespace Game.LiveOps.Pages;

/// <summary>Parses style sheets and "style" attributes. Ignores unknown parts and never fails.</summary>
public sealed class CssParser(RAdapter? adapter, Vector2 canvas)
{
    private const string Media = "@media";

    /// <summary>
    /// Besides white space, this trims the marks "&lt;!--" and "--&gt;" that may enclose the
    /// content of a "style" element. They would otherwise become part of the selector next to them.
    /// </summary>
    private static readonly char[] HeaderMarks = ['\r', '\n', '\t', ' ', '-', '!', '<', '>'];
    private static readonly string[] Widths = ["thin", "medium", "thick"];
    private static readonly string[] LineStyles = ["none", "solid", "hidden", "dotted", "dashed", "double", "groove", "ridge", "inset", "outset"];
    private static readonly string[] FontSizes = ["xx-small", "x-small", "small", "medium", "large", "x-large", "xx-large", "larger", "smaller"];
    /// <summary>
    /// "normal" is not in this list, so in a "font" shorthand that word sets only the style.
    /// </summary>
    private static readonly string[] FontWeights = ["bold", "bolder", "lighter", "100", "200", "300", "400", "500", "600", "700", "800", "900"];

    /// <summary>
    /// CssProperty has no members for these names, because AddProperty splits them up. Knows would
    /// deny a new shorthand in that switch unless it is listed here too.
    /// </summary>
    private static readonly string[] Shorthands = ["font", "border", "border-top", "border-right", "border-bottom", "border-left", "border-width", "border-style", "border-color", "margin", "padding", "text-shadow"];

    public CssValueParser ValueParser { get; } = new(adapter, canvas);

    /// <summary>True if there is a style property of this name.</summary>
    public static bool Knows(string name) => Shorthands.Contains(name) || CssProperties.TryFind(name, out _);

    /// <summary>True if the list after "@media" names an orientation of the window. No other conditions are supported.</summary>
    public static bool HasOrientation(string media) => GetMediaNames(media).Any(static name => name is "portrait" or "landscape");

    /// <summary>The first font name of a list.</summary>
    public static string ParseFontFamily(string value)
    {
        // Leading commas go before the cut, so they cannot produce an empty first name. The list
        // "Arial", sans-serif (with its quotes) is cut to Arial" and then loses the second quote
        // below.
        var names = value.TrimStart([' ', '\t', '\r', '\n', ',', '"', '\'']);
        var end = names.IndexOf(',');
        return (end < 0 ? names : names[..end]).TrimEnd([' ', '\t', '\r', '\n', '"', '\'']) is { Length: > 0 } name ? name : "inherit";
    }

    /// <summary>Adds the rules of a style sheet. "@media" rules for the given medium take precedence over all others.</summary>
    /// <param name="media">"portrait" or "landscape"; "all" to include the rules of every medium.</param>
    public void ParseStyleSheet(CssData cssData, string stylesheet, string media)
    {
        stylesheet = RemoveComments(stylesheet);
        var plain = new StringBuilder();
        var mediaRules = new List<(string[] Names, string Rules)>();
        var from = 0;
        for (var at = IndexOfMedia(0); at >= 0; at = IndexOfMedia(from))
        {
            plain.Append(stylesheet, from, at - from);
            var (open, end) = FindBlock(stylesheet, at);
            // For an unclosed block, end is the length of the text, and end + 1 would lie beyond
            // it.
            from = Math.Min(end + 1, stylesheet.Length);
            if (open < end)
                mediaRules.Add((GetMediaNames(stylesheet[(at + Media.Length)..open]), stylesheet[(open + 1)..end]));
        }

        plain.Append(stylesheet, from, stylesheet.Length - from);
        ParseRules(cssData, plain.ToString(), [CssData.All]);
        foreach (var (names, rules) in mediaRules)
        {
            // For the medium "portrait", a "(orientation: portrait)" block is added under both
            // "portrait" and CssData.All, while a landscape block adds nothing.
            var wanted = media == CssData.All ? names : names.Where(name => name == media);
            foreach (var name in wanted.Distinct())
                ParseRules(cssData, rules, [name, CssData.All]);
        }

        int IndexOfMedia(int start) => start < stylesheet.Length ? stylesheet.IndexOf(Media, start, StringComparison.OrdinalIgnoreCase) : -1;
    }

    /// <summary>Parses a rule from its selector and declarations. Returns null for states that never occur here, such as ":focus".</summary>
    public CssBlock? ParseCssBlock(string selector, string declarations) => ParseSelector(selector, ParseDeclarations(declarations));

    /// <summary>Parses declarations such as "color: red; width: 50%".</summary>
    public IReadOnlyDictionary<CssProperty, string> ParseDeclarations(string source)
    {
        var properties = new Dictionary<CssProperty, string>();
        for (var start = 0; start < source.Length;)
        {
            var end = FindEnd(source, start);
            // Only the first colon divides name and value, so an address may contain more of them.
            // A piece without a colon is skipped.
            var colon = source.IndexOf(':', start, end - start);
            if (colon >= 0)
            {
                var value = source[(colon + 1)..end].Trim();
                // Case matters in addresses and base64 data. Everything else is lowered, because
                // the keyword lists are compared case-sensitively.
                if (!value.StartsWith("url", StringComparison.OrdinalIgnoreCase))
                    value = value.ToLowerInvariant();

                // "!important" is removed without any effect on precedence. Of two valid
                // declarations the later one wins: "height: 1px; height: 2px" leaves 2px.
                AddProperty(source[start..colon].Trim().ToLowerInvariant(), value.Replace("!important", "", StringComparison.Ordinal).Trim(), properties);
            }

            start = end + 1;
        }

        return properties;
    }

    private static string RemoveComments(string text)
    {
        var at = text.IndexOf("/*", StringComparison.Ordinal);
        if (at < 0)
            return text;

        var result = new StringBuilder();
        var from = 0;
        while (at >= 0)
        {
            result.Append(text, from, at - from);
            var end = text.IndexOf("*/", at + 2, StringComparison.Ordinal);
            from = end < 0 ? text.Length : end + 2;
            at = text.IndexOf("/*", from, StringComparison.Ordinal);
        }

        return result.Append(text, from, text.Length - from).ToString();
    }

    // A block without a closing brace extends to the end of the sheet.
    private static (int Open, int End) FindBlock(string text, int from)
    {
        // Starts beyond the last index, so that Math.Min keeps the first "{" and the caller can
        // tell if there was none.
        var open = text.Length;
        var depth = 0;
        for (var at = from; at < text.Length; at++)
        {
            if (text[at] == '{')
            {
                depth++;
                open = Math.Min(open, at);
            }
            else if (text[at] == '}' && --depth <= 0)
            {
                return (open, at);
            }
        }

        return (open, text.Length);
    }

    private static string[] GetMediaNames(string list) => list.Trim() switch
    {
        "(orientation: landscape)" => ["landscape"],
        "(orientation: portrait)" => ["portrait"],
        var names => names.Split(' ', StringSplitOptions.RemoveEmptyEntries),
    };

    // If rules are nested, only the innermost one counts.
    private void ParseRules(CssData cssData, string text, string[] media)
    {
        // In "a { b { x } }" the second "{" moves start behind the first, so "b" gets the
        // declarations "x". The last "}" then finds open at -1 and adds nothing.
        var start = 0;
        var open = -1;
        for (var at = text.AsSpan().IndexOfAny('{', '}'); at >= 0;)
        {
            if (text[at] == '{')
            {
                start = open < 0 ? start : open + 1;
                open = at;
            }
            else
            {
                if (open >= 0)
                    AddRule(cssData, text[start..open], text[(open + 1)..at], media);

                start = at + 1;
                open = -1;
            }

            var next = text.AsSpan(at + 1).IndexOfAny('{', '}');
            at = next < 0 ? -1 : at + 1 + next;
        }
    }

    private void AddRule(CssData cssData, string header, string declarations, string[] media)
    {
        // Parsed once and passed on for every selector of a list such as "h1, h2", so the
        // dictionary must not be changed for one of them afterwards.
        var properties = ParseDeclarations(declarations);
        foreach (var selector in header.Split(','))
        {
            // An unusable selector is left out without losing the others in the list.
            if (ParseSelector(selector.Trim(HeaderMarks), properties) is not { } block)
                continue;

            foreach (var name in media)
                cssData.AddCssBlock(name, block);
        }
    }

    /// <summary>
    /// Splits "table tr &gt; td" into the class "td" and the conditions "tr" (direct parent) and
    /// "table". They are listed nearest first, the order in which DomParser.IsFor climbs the tree.
    /// </summary>
    private static CssBlock? ParseSelector(string selector, IReadOnlyDictionary<CssProperty, string> properties)
    {
        selector = selector.ToLowerInvariant();
        // A selector that starts with "::" is kept whole as a class name. Otherwise the first
        // colon starts the state: "a:hover" gives "hover", while "a::before" gives ":before",
        // which is rejected below.
        var colon = selector.StartsWith("::", StringComparison.Ordinal) ? -1 : selector.IndexOf(':');
        var state = colon < 0 ? "" : selector[(colon + 1)..].Trim();
        if (colon >= 0)
            selector = selector[..colon];

        var elements = selector.Split([' ', '\t', '\r', '\n', '>'], StringSplitOptions.RemoveEmptyEntries);
        // "link" is treated like no state at all. A lone ":hover" leaves no element and is
        // rejected too.
        if (elements.Length == 0 || state is not ("" or "link" or "hover"))
            return null;

        // The ">" combinator is only supported before the last element.
        var last = elements[^1];
        // Looks at the text in front of the last element, so "tr > td" and "tr>td" both count as a
        // direct parent.
        var isParent = selector.AsSpan(0, selector.LastIndexOf(last, StringComparison.Ordinal)).TrimEnd() is [.., '>'];
        var around = elements[..^1].Reverse().Select((element, index) => new CssBlockSelectorItem(element, index == 0 && isParent));
        return new CssBlock(last, properties, [.. around], state == "hover");
    }

    // An inline picture ("data:image/png;base64,…") contains a ";" that does not end the declaration.
    private static int FindEnd(string source, int start)
    {
        // In "content: url(data:image/png;base64,AA); width: 1px" the first end found is the ";"
        // after "png", so the search goes on once more and stops behind the bracket.
        var end = IndexOfEnd(start);
        return source.AsSpan(start, end - start).Contains("data:image", StringComparison.Ordinal) && end < source.Length ? IndexOfEnd(end + 1) : end;

        int IndexOfEnd(int from) => source.AsSpan(from).IndexOfAny(';', '}') is var at and >= 0 ? from + at : source.Length;
    }

    private void AddProperty(string name, string value, Dictionary<CssProperty, string> properties)
    {
        switch (name)
        {
            // An invalid value is dropped rather than stored, so an earlier one survives: "width:
            // 50%; width: wide" leaves 50%.
            case "width" or "height" when !CssValueParser.IsValidLength(value) && value != "auto":
            case "color" when !ValueParser.IsColorValid(value):
                break;
            case "font":
                AddFont(value, properties);
                break;
            case "border":
                AddBorder(value, CssProperty.BorderTopWidth, 4, properties);
                break;
            case "border-top" or "border-right" or "border-bottom" or "border-left":
                // The result needs no check, since CssProperty has a width member for each of
                // these four sides.
                CssProperties.TryFind(name + "-width", out var width);
                AddBorder(value, width, 1, properties);
                break;
            case "margin":
                AddSides(value, CssProperty.MarginTop, properties);
                break;
            case "padding":
                AddSides(value, CssProperty.PaddingTop, properties);
                break;
            case "border-width":
                AddSides(value, CssProperty.BorderTopWidth, properties);
                break;
            case "border-style":
                AddSides(value, CssProperty.BorderTopStyle, properties);
                break;
            case "border-color":
                AddSides(value, CssProperty.BorderTopColor, properties);
                break;
            case "text-shadow":
                AddTextShadow(value, properties);
                break;
            case "font-family":
                properties[CssProperty.FontFamily] = ParseFontFamily(value);
                break;
            case "background-image" or "background-image-portrait" or "background-image-landscape" or "content":
                // Only the bare address is stored. A value without "url(", such as "none", passes
                // through unchanged.
                value = GetAddress(value);
                goto default;
            default:
                if (CssProperties.TryFind(name, out var property))
                    properties[property] = value;

                break;
        }
    }

    /// <summary>
    /// Relies on CssProperty listing the sides as top, right, bottom, left. "1px 2px 3px" becomes
    /// 1px, 2px, 3px, 2px; no values or more than four set nothing.
    /// </summary>
    private static void AddSides(string value, CssProperty top, Dictionary<CssProperty, string> properties)
    {
        string[]? sides = value.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
        {
            [var all] => [all, all, all, all],
            [var vertical, var horizontal] => [vertical, horizontal, vertical, horizontal],
            [var first, var horizontal, var bottom] => [first, horizontal, bottom, horizontal],
            [_, _, _, _] four => four,
            _ => null,
        };
        for (var side = 0; side < sides?.Length; side++)
            properties[top + side] = sides[side];
    }

    /// <summary>
    /// The words may come in any order, and the first that fits each part is taken. A part that is
    /// not given is not reset, so an earlier declaration of it stays.
    /// </summary>
    private void AddBorder(string value, CssProperty width, int sides, Dictionary<CssProperty, string> properties)
    {
        var words = value.Split(null as char[], StringSplitOptions.RemoveEmptyEntries);
        Add(width, Array.Find(words, IsBorderWidth));
        // The width, style and colour groups list their sides in the same order, so one offset
        // fits every side: BorderLeftWidth + 4 is BorderLeftStyle, and + 8 is BorderLeftColor.
        Add(width + (CssProperty.BorderTopStyle - CssProperty.BorderTopWidth), Array.Find(words, LineStyles.Contains));
        Add(width + (CssProperty.BorderTopColor - CssProperty.BorderTopWidth), Array.Find(words, ValueParser.IsColorValid));

        void Add(CssProperty first, string? found)
        {
            for (var side = 0; side < sides && found != null; side++)
                properties[first + side] = found;
        }
    }

    /// <summary>
    /// The test of the first character keeps keywords and "#" colours away from CssLength.
    /// Percentages are no border widths.
    /// </summary>
    private static bool IsBorderWidth(string word) =>
        Widths.Contains(word) || word is [>= '0' and <= '9' or '.', ..] && new CssLength(word) is { HasError: false, IsPercentage: false, Unit: not CssUnit.None };

    /// <summary>
    /// The size is the anchor: style, variant and weight are sought before it, and everything after
    /// it is the font list. "italic bold 12px/1.5 arial, serif" gives italic, bold, 12px, line
    /// height 1.5 and arial. Without a size the whole value is ignored, and parts not given stay
    /// unset.
    /// </summary>
    private static void AddFont(string value, Dictionary<CssProperty, string> properties)
    {
        var words = value.Split(null as char[], StringSplitOptions.RemoveEmptyEntries);
        var at = Array.FindIndex(words, static word => IsFontSize(word.Split('/')[0]));
        if (at < 0)
            return;

        var size = words[at].Split('/', 2);
        var before = words[..at];
        Add(CssProperty.FontFamily, at + 1 < words.Length ? ParseFontFamily(string.Join(' ', words[(at + 1)..])) : null);
        Add(CssProperty.FontStyle, Array.Find(before, static word => word is "normal" or "italic" or "oblique"));
        Add(CssProperty.FontVariant, Array.Find(before, static word => word is "small-caps"));
        Add(CssProperty.FontWeight, Array.Find(before, FontWeights.Contains));
        Add(CssProperty.FontSize, size[0]);
        Add(CssProperty.LineHeight, size is [_, { Length: > 0 } lineHeight] ? lineHeight : null);

        void Add(CssProperty property, string? found)
        {
            if (found != null)
                properties[property] = found;
        }
    }

    /// <summary>
    /// A number needs a unit or "%" to be a size, so that a weight such as "700" is not taken for
    /// one.
    /// </summary>
    private static bool IsFontSize(string word) =>
        FontSizes.Contains(word) || word is [>= '0' and <= '9' or '.', ..] && new CssLength(word) is { HasError: false } length && (length.IsPercentage || length.Unit != CssUnit.None);

    // Supports a single shadow, or four that draw an outline. Blur is not supported.
    private static void AddTextShadow(string value, Dictionary<CssProperty, string> properties)
    {
        // Each shadow fills three consecutive members, in the order top, right, bottom, left. "1px
        // 0 red, 0 1px blue" sets the top shadow to 1px, 0, red and the right one to 0, 1px, blue.
        var side = CssProperty.TextShadowTopX;
        foreach (var shadow in value.Split(',', 5).Take(4))
        {
            if (shadow.Trim().Split(' ') is [var x, var y, var color, ..])
                (properties[side], properties[side + 1], properties[side + 2]) = (x, y, color);

            // Also advances past a shadow with fewer than three words, so that the next ones keep
            // their side.
            side += 3;
        }
    }

    /// <summary>
    /// "url('A.png')" gives A.png. Without a closing bracket the value is returned as it is.
    /// </summary>
    private static string GetAddress(string value)
    {
        var start = value.IndexOf("url(", StringComparison.OrdinalIgnoreCase);
        var end = start < 0 ? -1 : value.IndexOf(')', start);
        return end < 0 ? value : value[(start + 4)..end].Trim([' ', '\t', '\r', '\n', '"', '\'']);
    }
}
