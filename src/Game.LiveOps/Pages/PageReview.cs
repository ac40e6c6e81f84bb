/*
 * Collects the mistakes of one page by running regular expressions over its text and by inspecting
 * the trees that DomParser builds for two window shapes. Run is the entry: it stops early if the
 * page is too large, a quote is missing or a style sheet lacks a brace, and otherwise goes through
 * style sheets, elements, texts and end tags. Style sheets come first, as StyleReview learns from
 * them which classes exist. Messages from here, StyleReview and TextReview end in Report, which
 * turns an index in _text into a line.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Game.LiveOps.Popups;

namespace Game.LiveOps.Pages;

/// <summary>Finds mistakes in a page (linter), such as broken links, missing pictures and
/// unknown styles. Players would see a part of the page missing, or no page at all.</summary>
/// <param name="file">The file name for the messages.</param>
/// <param name="isPopup">True for a popup; false for a page of the inbox. They use different links.</param>
/// <param name="beside">The files to which the page may refer.</param>
public sealed partial class PageReview(string file, string text, bool isPopup, IReadOnlyCollection<string> beside)
{
    private const string Scheme = $"{Messaging.ToolScheme}://";
    private const string NewsScheme = "yarvo-new://";

    private static readonly string[] NewsSchemes = [NewsScheme, "yarvo-back://", "yarvo-claim://", "yarvo-media://"];
    private static readonly string[] Silent = ["html", "head", "title", "meta", "link", "style", "script", "body", "br"];
    /// <summary>
    /// ReviewEnds expects no end tag for these, so they never enter its stack.
    /// </summary>
    private static readonly string[] Empty = ["img", "br", "hr", "meta", "link", "source", "input"];

    /// <summary>A wide and an upright window.</summary>
    private static readonly Vector2[] Shapes = [new(1280, 720), new(720, 1280)];

    /// <summary>Elements that need no end tag in inbox pages, as the next one closes them.</summary>
    private static readonly string[] EndByThemselves = ["p", "li", "dt", "dd", "tr", "td", "th"];

    /// <summary>
    /// Run never clears this list, so each page needs its own instance.
    /// </summary>
    private readonly List<ContentProblem> _problems = [];
    /// <summary>
    /// Each character of a comment except line breaks becomes a space. Links and tags in comments
    /// are thus ignored, while indexes and line numbers still fit the file.
    /// </summary>
    private readonly string _text = Comment.Replace(text, static comment => Blank.Replace(comment.Value, " "));

    public IReadOnlyList<ContentProblem> Run()
    {
        if (text.Length > HtmlParser.MostCharacters)
        {
            Report(0, $"The page has more than {HtmlParser.MostCharacters >> 10} KB, and does not show.");
            return _problems;
        }

        // After a missing quote, all further messages would be misleading.
        if (OpenQuote.Match(_text) is { Success: true } quote)
        {
            Report(quote.Index, "A quote is missing here.");
            return _problems;
        }

        var pages = Array.ConvertAll(Shapes, shape => DomParser.Read(_text, shape));
        var isPlaced = isPopup && pages.Any(static page => page.HasPlaces);
        if (isPlaced && !_text.Contains("<body", StringComparison.OrdinalIgnoreCase))
            Report(0, "The page has no <body>, and does not show.");

        var styles = new StyleReview(pages, isPlaced, ReviewFile, Report);
        // All stops at the first sheet with a missing brace. As a side effect, it collects the
        // class names that ReviewClasses needs, so this has to run before the loop over the
        // elements.
        if (!Sheet.Matches(_text).All(sheet => styles.ReviewSheet(sheet.Groups[1].Value, sheet.Groups[1].Index)))
            return _problems;

        var hasLink = false;
        foreach (Match element in Element.Matches(_text))
        {
            var attributes = new Dictionary<string, Group>();
            // If an attribute is repeated, the last value wins. The indexes of these groups count
            // from the start of the element, not of the page.
            foreach (Match attribute in Attribute.Matches(element.Value))
                attributes[attribute.Groups["name"].Value.ToLowerInvariant()] = attribute.Groups["value"];

            var name = element.Groups["name"].Value.ToLowerInvariant();
            if (FindDeadElement(name, attributes.Keys) is { } problem)
            {
                // A dead element gets this one message. Its attributes are not reviewed, and its
                // href does not count as a link, so a popup whose sole href is in a link element
                // is still reported below.
                Report(element.Index, problem);
                continue;
            }

            hasLink |= attributes.ContainsKey("href");
            foreach (var (attribute, value) in attributes)
                ReviewAttribute(attribute, value.Value, element.Index + value.Index, styles);

            if (isPlaced)
                ReviewPlaced(name, element.Index, attributes, styles);
        }

        if (isPopup && !hasLink)
            Report(0, $"The popup has no link, so nothing in it closes it. Add one to \"{Scheme}close\".");

        if (isPlaced)
            Array.ForEach(pages, page => new TextReview(Report).Run(page));

        ReviewEnds();
        // TextReview ran once for each window shape and may have found the same problem twice. The
        // sort is stable, so problems of one line keep the order in which they were found.
        return [.. _problems.Distinct().OrderBy(static problem => problem.Line)];
    }

    /// <summary>Explains why an element does nothing here, although other browsers know it; null if it works.</summary>
    private static string? FindDeadElement(string name, ICollection<string> attributes) => name switch
    {
        "link" => "Other files have no effect on a page. Put styles into <style>.",
        "script" => "Scripts do not run.",
        "img" when !attributes.Contains("src") && !attributes.Contains("class") && !attributes.Contains("style") => "A picture needs a src.",
        "button" when !attributes.Contains("href") && !attributes.Contains("id") => "A tap on this does nothing: a button needs a href, like a link.",
        "a" when !attributes.Contains("href") && attributes.Contains("onclick") => "A tap on this does nothing: a link needs a href.",
        _ => null,
    };

    /// <summary>Reviews an element of a popup with a fixed layout, which displays fewer elements than other pages.</summary>
    private void ReviewPlaced(string name, int at, Dictionary<string, Group> attributes, StyleReview styles)
    {
        if (!PopupConfigBuilder.Elements.Contains(name) && !Silent.Contains(name))
            Report(at, $"Popups with absolute positions show no <{name}>{ContentProblem.Hint(name, PopupConfigBuilder.Elements)}");

        if (attributes.TryGetValue("class", out var classes))
            styles.ReviewClasses(classes.Value, at + classes.Index);

        // Whole values are compared, so class="timer big" is not enough.
        if (attributes.ContainsKey("enddatetime") && (classes == null || !attributes.Values.Any(static value => value.Value == "timer")))
            Report(at, "A countdown needs class=\"timer\", without a second class. Put other classes on an element around it.");

        if (attributes.TryGetValue("id", out var id) && attributes.ContainsKey("href"))
            Report(at + id.Index, $"A tap on \"{id.Value}\" does nothing, as links with an id belong to offers. Use a class instead.");
    }

    /// <summary>
    /// Keeps the start tags that are still open on a stack, the innermost on top. For a div with an
    /// unclosed b inside, the end tag of the div first pops and blames the b, then pops the div and
    /// stops.
    /// </summary>
    private void ReviewEnds()
    {
        var open = new Stack<Match>();
        foreach (Match tag in Tag.Matches(_text))
        {
            var name = tag.Groups["name"].Value;
            if (!tag.Value.StartsWith("</", StringComparison.Ordinal))
            {
                if (!tag.Value.EndsWith("/>", StringComparison.Ordinal) && !Empty.Contains(name, StringComparer.OrdinalIgnoreCase))
                    open.Push(tag);
            }
            else if (open.Any(IsSame))
            {
                // This loop ends because open.Any has found a match; without that check, Pop would
                // throw on an empty stack.
                while (open.Pop() is var last && !IsSame(last))
                    Blame(last);
            }
            else
            {
                Report(tag.Index, $"{tag.Value} ends nothing.");
            }

            bool IsSame(Match other) => other.Groups["name"].Value.Equals(name, StringComparison.OrdinalIgnoreCase);
        }

        foreach (var last in open)
            Blame(last);

        void Blame(Match unclosed)
        {
            var name = unclosed.Groups["name"].Value;
            if (isPopup || !EndByThemselves.Contains(name, StringComparer.OrdinalIgnoreCase))
                Report(unclosed.Index, $"<{name}> is not closed: </{name}> belongs after all that is in it.");
        }
    }

    private void ReviewAttribute(string name, string value, int at, StyleReview styles)
    {
        switch (name)
        {
            case "style":
                styles.ReviewStyles(value, at);
                break;
            case "src":
                ReviewFile(value, at);
                break;
            case "href":
                ReviewLink(value, at);
                break;
            case "enddatetime" when !DateTime.TryParse(value, CultureInfo.InvariantCulture, out _):
                Report(at, $"\"{value}\" is no time; write it like 2027-01-31T18:00Z.");
                break;
        }
    }

    private void ReviewLink(string link, int at)
    {
        if (link.StartsWith("https://", StringComparison.Ordinal) || link.StartsWith("http://", StringComparison.Ordinal) || link.Length == 0)
            return;

        if (isPopup)
        {
            var message = WebViewMessage.Parse(link);
            if (!Messaging.IsValidMessage(message) || !Messaging.Places.Contains(message.Path))
                Report(at, $"\"{link}\" leads nowhere{Suggest(link, Messaging.Places.Select(static place => Scheme + place))}");
        }
        else if (link.StartsWith(NewsScheme, StringComparison.Ordinal))
        {
            // For inbox pages, PageCheck lists the files from the parent folder on, so the first
            // part of a name is the folder of a page: "summer/index.html" allows NewsScheme +
            // "summer", with or without a slash at the end.
            var pages = beside.Where(static name => name.Contains('/')).Select(static name => NewsScheme + name[..name.IndexOf('/')]).Distinct().ToArray();
            if (!pages.Contains(link.TrimEnd('/')))
                Report(at, $"\"{link}\" leads nowhere{Suggest(link, pages)}");
        }
        else if (link.Contains(':') && !NewsSchemes.Any(scheme => link.StartsWith(scheme, StringComparison.Ordinal)))
        {
            // Reached by links with an unknown scheme, such as "mailto:". A link without a colon
            // gets no message.
            Report(at, $"\"{link}\" leads nowhere{Suggest(link, NewsSchemes)}");
        }
    }

    /// <summary>
    /// Names with a colon pass, except http addresses of other machines, which PageSource.MayAsk
    /// refuses too. Other names are unescaped before the search, so "my%20hat.png" needs a file "my
    /// hat.png".
    /// </summary>
    private void ReviewFile(string name, int at)
    {
        if (Uri.TryCreate(name, UriKind.Absolute, out var address) && address is { Scheme: "http", IsLoopback: false })
            Report(at, $"\"{name}\" is not loaded, as it begins with http:// instead of https://.");
        else if (!name.Contains(':') && !beside.Contains(Uri.UnescapeDataString(name)))
            Report(at, $"There is no \"{name}\" beside the {(isPopup ? "page" : "folder of the page")}{ContentProblem.Hint(name, beside)}");
    }

    /// <summary>
    /// A hint of one character or less proposes nothing, so the message lists the known names
    /// instead.
    /// </summary>
    private static string Suggest(string name, IEnumerable<string> known) =>
        ContentProblem.Hint(name, known) is { Length: > 1 } hint ? hint : $"; it can be {string.Join(", ", known)}.";

    private void Report(int at, string problem) => _problems.Add(new ContentProblem(file, _text.AsSpan(0, at).Count('\n') + 1, problem));

    [GeneratedRegex("<!--.*?-->", RegexOptions.Singleline)] private static partial Regex Comment { get; }
    [GeneratedRegex("[^\n]")] private static partial Regex Blank { get; }
    [GeneratedRegex("<style[^>]*>(.*?)</style>", RegexOptions.Singleline | RegexOptions.IgnoreCase)] private static partial Regex Sheet { get; }
    /// <summary>
    /// Finds a value that runs into "&lt;", "&gt;" or the next attribute. In href="x class="y", the
    /// match goes from the first "=" to the quote before y. A complete value that contains "&lt;"
    /// or "&gt;" matches as well.
    /// </summary>
    [GeneratedRegex(@"=""[^""]*(?:[<>]|\s[\w-]+="")")] private static partial Regex OpenQuote { get; }
    [GeneratedRegex("</?(?<name>[a-z][\\w-]*)[^<>]*>", RegexOptions.IgnoreCase)] private static partial Regex Tag { get; }
    /// <summary>
    /// Matches start tags, not end tags. Unlike in Tag, quoted values may contain "&lt;" and
    /// "&gt;".
    /// </summary>
    [GeneratedRegex(@"<(?<name>[a-z][\w-]*)(?:""[^""]*""|'[^']*'|[^'""<>])*>", RegexOptions.IgnoreCase)] private static partial Regex Element { get; }
    /// <summary>
    /// The three alternatives share the group "value", so callers need not know the kind of quote.
    /// An attribute without "=" does not match and is not reviewed.
    /// </summary>
    [GeneratedRegex(@"(?<name>[\w-]+)\s*=\s*(?:""(?<value>[^""]*)""|'(?<value>[^']*)'|(?<value>[^\s""'<>]+))")] private static partial Regex Attribute { get; }
}
