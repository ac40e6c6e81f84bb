/*
 * Checks style sheets and style attributes with regular expressions, and asks CssParser whether it
 * understands the remaining names and values. ReviewSheet first looks for a missing brace, then
 * for at-rules, and then passes the selectors of each rule to ReviewSelector and its declarations
 * to ReviewStyles, which PageReview also calls for style attributes. ReviewSelector collects class
 * names in _classes, with which ReviewClasses later compares the elements. Indexes handed to
 * report and reviewFile count from the start of the page, so matches are shifted by the start of
 * their text.
 */
using System.Numerics;
using System.Text.RegularExpressions;

namespace Game.LiveOps.Pages;

/// <summary>Finds mistakes in the styles of a page, and styles that other browsers understand but the game does not.</summary>
/// <param name="pages">The page in windows of all shapes.</param>
/// <param name="isPlaced">True if the page has a fixed layout.</param>
/// <param name="reviewFile">Checks the name of a file at an index in the page.</param>
/// <param name="report">Takes the index in the page and the problem.</param>
internal sealed partial class StyleReview(IReadOnlyList<CssBox> pages, bool isPlaced, Action<string, int> reviewFile, Action<int, string> report)
{
    private readonly CssParser _styles = new(isPlaced ? null : new PageColors(), Vector2.One);
    /// <summary>
    /// Filled by ReviewSelector. "timer" is known from the start, so it needs no rule.
    /// </summary>
    private readonly HashSet<string> _classes = new(StringComparer.OrdinalIgnoreCase) { "timer" };

    /// <param name="start">The index of the style sheet in the page.</param>
    /// <returns>False if a brace is missing. All further messages about the page would be misleading.</returns>
    public bool ReviewSheet(string sheet, int start)
    {
        // The length must stay the same, or the indexes in later messages would shift. Line breaks
        // may turn into spaces, because lines are counted in the text of the page, not in this
        // copy. An unclosed comment reaches to the end.
        sheet = Comment.Replace(sheet, static comment => new string(' ', comment.Length));
        if (OpenRule.Match(sheet) is { Success: true } open)
        {
            report(start + open.Groups["name"].Index, $"\"{open.Groups["name"].Value.Trim()}\" lacks the }} after its styles.");
            return false;
        }

        foreach (Match special in AtRule.Matches(sheet))
        {
            var (name, list) = (special.Groups["name"].Value, special.Groups["list"].Value.Trim());
            if (!name.Equals("media", StringComparison.OrdinalIgnoreCase))
                report(start + special.Index, $"Pages know no \"@{name}\".");
            else if (!CssParser.HasOrientation(list))
                report(start + special.Index, $"\"@media {list}\" applies to no window. Only \"@media (orientation: portrait)\" and \"(orientation: landscape)\" exist, written exactly like this.");
        }

        foreach (Match rule in Rule.Matches(sheet))
        {
            foreach (Match selector in Selector.Matches(rule.Groups["selectors"].Value))
                ReviewSelector(selector.Value.Trim(), start + rule.Groups["selectors"].Index + selector.Index);

            ReviewStyles(rule.Groups["styles"].Value, start + rule.Groups["styles"].Index);
        }

        return true;
    }

    /// <summary>Finds classes without styles. Call it after all style sheets were reviewed.</summary>
    public void ReviewClasses(string names, int at)
    {
        foreach (var name in Split(names).Where(name => !_classes.Contains(name)))
            report(at, $"There are no styles for \"{name}\"{ContentProblem.Hint(name, _classes)}");
    }

    public void ReviewStyles(string declarations, int start)
    {
        foreach (Match declaration in Declaration.Matches(declarations))
        {
            var (name, value, at) = (declaration.Groups["name"].Value.ToLowerInvariant(), declaration.Groups["value"].Value.Trim(), start + declaration.Index);
            // The checks go from address to name to value, and the first that applies ends the
            // review of the declaration. With an address, the name of the style is not checked.
            if (Address.Match(value) is { Success: true } address)
                reviewFile(address.Groups[1].Value, at);
            else if (!CssParser.Knows(name))
                report(at, $"There is no style \"{name}\"{ContentProblem.Hint(name, CssProperties.Names)}");
            else if (FindMistake(name, value) is { } mistake)
                report(at, $"\"{name}: {value}\" {mistake}");
        }
    }

    /// <summary>
    /// The first arm that fits decides, so their order matters. With a fixed layout, "left: 10px"
    /// ends at the second arm, while "left: 25%" goes on to the parser. "text-shadow" never reaches
    /// the parser. Null means no mistake.
    /// </summary>
    private string? FindMistake(string name, string value) => name switch
    {
        _ when FaintColor.IsMatch(value) => "is nearly transparent: the last number of rgba() goes from 0 to 255.",
        "left" or "right" or "top" or "bottom" when isPlaced && !Percentage.IsMatch(value) => $"is no place; popups have them in percent, as in \"{name}: 25%\".",
        "width" or "height" or "max-width" or "max-height" when isPlaced && !Size.IsMatch(value) => $"is no size; popups have them in %, vw or vh, as in \"{name}: 25%\".",
        "transform" when isPlaced && !Rotation.IsMatch(value) => "does not work; elements can only turn clockwise by whole degrees, as in \"rotate(15deg)\".",
        "text-shadow" => isPlaced && !Shadows.IsMatch(value) ? "is no shadow such as \"2px 2px #000\". Shadows are never blurred." : null,
        _ when _styles.ParseDeclarations($"{name}: {value}").Count > 0 => null,
        _ => name.Contains("color") ? "is no colour such as #ffb52e." : "means nothing.",
    };

    /// <summary>Finds rules that apply to no element, or not to all elements that their author has in mind.</summary>
    private void ReviewSelector(string selector, int at)
    {
        // Classes are collected even from selectors that are reported below, so ReviewClasses does
        // not complain about the same name again.
        foreach (Match name in ClassName.Matches(selector))
            _classes.Add(name.Groups[1].Value);

        if (selector.Length == 0 || selector.Contains('@'))
            return;

        if (_styles.ParseCssBlock(selector, "") is not { Hover: false } rule || !Last.IsMatch(rule.Class) || !rule.Selectors.All(static around => Around.IsMatch(around.Class)))
            report(at, $"\"{selector}\" applies to nothing. Rules can name an element, a class or an id, and before it the elements around it.");
        else if (rule.Selectors.Select(around => FindOverlooked(around.Class, rule.Class)).FirstOrDefault(static found => found != null) is { } overlooked)
            report(at, $"\"{selector}\" does not apply inside class=\"{overlooked}\": an element that a rule names as being around others may have only one class.");
    }

    /// <summary>The classes of an element that the first part of a selector misses because it has more than one class; null if there is none.</summary>
    private string? FindOverlooked(string around, string inside) => around.Contains('.')
        ? pages.SelectMany(FindAll).FirstOrDefault(box => Split(box.GetAttribute("class")).Length > 1 && IsNamed(box, around) && FindAll(box).Any(inner => IsNamed(inner, inside)))?.GetAttribute("class")
        : null;

    /// <summary>
    /// Returns the elements below parent, each before its own descendants, without parent itself.
    /// Boxes without a tag are left out together with what is in them.
    /// </summary>
    private static IEnumerable<CssBox> FindAll(CssBox parent) => parent.Boxes.Where(static box => box.HtmlTag != null).SelectMany(static box => FindAll(box).Prepend(box));

    /// <summary>
    /// One fitting class is enough, even among several; this lets FindOverlooked find the elements
    /// that a rule misses. ".big" splits into "" and "big" and fits an element of any name, while
    /// "p.big" needs a p.
    /// </summary>
    private static bool IsNamed(CssBox box, string selector) => selector.Split('.') switch
    {
        [var tag, var name] => (tag.Length == 0 || box.Is(tag)) && Split(box.GetAttribute("class")).Contains(name, StringComparer.OrdinalIgnoreCase),
        _ => selector == "*" || box.Is(selector) || selector == "#" + box.GetAttribute("id"),
    };

    /// <summary>
    /// A null separator splits at white space, including line breaks.
    /// </summary>
    private static string[] Split(string classes) => classes.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    [GeneratedRegex(@"/\*.*?(\*/|$)", RegexOptions.Singleline)] private static partial Regex Comment { get; }
    [GeneratedRegex(@"(?<=(^|[{}])\s*)(?<name>[^{}@<>\s][^{}@<>]*){[^{}]*(?={|$)")] private static partial Regex OpenRule { get; }
    [GeneratedRegex(@"@(?<name>[\w-]+)(?<list>[^{};]*)")] private static partial Regex AtRule { get; }
    [GeneratedRegex(@"(?<=^|[{}])(?<selectors>(?>[^{}]*)){(?<styles>(?>[^{}]*))}")] private static partial Regex Rule { get; }
    [GeneratedRegex(@"[^\s,][^,]*")] private static partial Regex Selector { get; }
    [GeneratedRegex(@"\.([\w-]+)")] private static partial Regex ClassName { get; }
    [GeneratedRegex(@"^(\*|[\w-]*\.?[\w-]+|#[\w-]+)$")] private static partial Regex Last { get; }
    [GeneratedRegex(@"^([\w-]*\.?[\w-]+|#[\w-]+)$")] private static partial Regex Around { get; }
    /// <summary>
    /// Takes url(...) as a whole, so a ";" inside it does not end the value.
    /// </summary>
    [GeneratedRegex(@"(?<name>[\w-]+)\s*:\s*(?<value>(?:url\([^)]*\)|[^;])+)")] private static partial Regex Declaration { get; }
    [GeneratedRegex(@"^url\(\s*[""']?(.*?)[""']?\s*\)$", RegexOptions.IgnoreCase)] private static partial Regex Address { get; }
    /// <summary>
    /// Matches a last number of 1, a fraction like 0.5 or a percentage, but not 0 or 128.
    /// </summary>
    [GeneratedRegex(@"rgba\([^()]*,\s*(0?\.\d+|1(\.0*)?|\d+%)\s*\)", RegexOptions.IgnoreCase)] private static partial Regex FaintColor { get; }
    [GeneratedRegex(@"^(-?[\d.]+%?|auto)$")] private static partial Regex Percentage { get; }
    [GeneratedRegex(@"^([\d.]+(%|vw|vh)|0|auto|none)$")] private static partial Regex Size { get; }
    /// <summary>
    /// Accepts neither a minus nor a fraction, so "rotate(-15deg)" does not match.
    /// </summary>
    [GeneratedRegex(@"^(rotate\(\s*\d+deg\s*\)|none)$", RegexOptions.IgnoreCase)] private static partial Regex Rotation { get; }
    /// <summary>
    /// One to four shadows, each with two offsets and a colour. "2px 2px 4px #000" fails, because
    /// "4px" takes the place of the colour and neither a comma nor the end follows.
    /// </summary>
    [GeneratedRegex(@"^(none|(-?[\d.]+(px)? -?[\d.]+(px)? [#\w]+(,\s*|$)){1,4})$", RegexOptions.IgnoreCase)] private static partial Regex Shadows { get; }
}
