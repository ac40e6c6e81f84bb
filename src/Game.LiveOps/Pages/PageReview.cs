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
    private static readonly string[] Empty = ["img", "br", "hr", "meta", "link", "source", "input"];

    /// <summary>Elements that need no end tag in inbox pages, as the next one closes them.</summary>
    private static readonly string[] EndByThemselves = ["p", "li", "dt", "dd", "tr", "td", "th"];

    private readonly List<ContentProblem> _problems = [];
    private readonly string _text = Comment.Replace(text, static comment => Blank.Replace(comment.Value, " "));
    private CssParser _styles = null!;

    /// <summary>True if the page positions its elements absolutely, like most popups.</summary>
    private bool _isPlaced;

    public IReadOnlyList<ContentProblem> Run()
    {
        // After a missing quote, all further messages would be misleading.
        if (OpenQuote.Match(_text) is { Success: true } quote)
        {
            Report(quote.Index, "A quote is missing here.");
            return _problems;
        }

        _isPlaced = isPopup && Absolute.IsMatch(_text);
        _styles = new CssParser(_isPlaced ? null : new PageColors(), Vector2.One);
        if (!_text.Contains("<body", StringComparison.OrdinalIgnoreCase))
            Report(0, "The page has no <body>, and does not show.");

        foreach (Match sheet in Sheet.Matches(_text))
        {
            foreach (Match rule in OpenRule.Matches(sheet.Value))
                Report(sheet.Index + rule.Groups["name"].Index, $"\"{rule.Groups["name"].Value.Trim()}\" lacks the }} after its styles.");

            foreach (Match block in Block.Matches(sheet.Value))
                ReviewStyles(block.Groups[1].Value, sheet.Index + block.Groups[1].Index);
        }

        foreach (Match element in Element.Matches(_text))
        {
            var name = element.Groups["name"].Value.ToLowerInvariant();
            if (_isPlaced && !PopupConfigBuilder.Elements.Contains(name) && !Silent.Contains(name))
                Report(element.Index, $"Popups show no <{name}>{ContentProblem.Hint(name, PopupConfigBuilder.Elements)}");

            foreach (Match attribute in Attribute.Matches(element.Value))
                ReviewAttribute(attribute.Groups["name"].Value.ToLowerInvariant(), attribute.Groups["value"].Value, element.Index + attribute.Groups["value"].Index);
        }

        ReviewEnds();
        return [.. _problems.OrderBy(static problem => problem.Line)];
    }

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

    private void ReviewAttribute(string name, string value, int at)
    {
        switch (name)
        {
            case "style":
                ReviewStyles(value, at);
                break;
            case "class" when _isPlaced:
                ReviewClasses(value, at);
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

    private void ReviewClasses(string names, int at)
    {
        var known = Sheet.Matches(_text).SelectMany(static sheet => Class.Matches(sheet.Value)).Select(static name => name.Groups[1].Value).Append("timer").ToArray();
        foreach (var name in names.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Except(known))
            Report(at, $"There are no styles for \"{name}\"{ContentProblem.Hint(name, known)}");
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
            var pages = beside.Where(static name => name.Contains('/')).Select(static name => NewsScheme + name[..name.IndexOf('/')]).Distinct().ToArray();
            if (!pages.Contains(link.TrimEnd('/')))
                Report(at, $"\"{link}\" leads nowhere{Suggest(link, pages)}");
        }
        else if (link.Contains(':') && !NewsSchemes.Any(scheme => link.StartsWith(scheme, StringComparison.Ordinal)))
        {
            Report(at, $"\"{link}\" leads nowhere{Suggest(link, NewsSchemes)}");
        }
    }

    private void ReviewFile(string name, int at)
    {
        if (!name.Contains(':') && !beside.Contains(Uri.UnescapeDataString(name)))
            Report(at, $"There is no \"{name}\" beside the {(isPopup ? "page" : "folder of the page")}{ContentProblem.Hint(name, beside)}");
    }

    private void ReviewStyles(string declarations, int start)
    {
        foreach (Match declaration in Declaration.Matches(declarations))
        {
            var (name, value, at) = (declaration.Groups["name"].Value.ToLowerInvariant(), declaration.Groups["value"].Value.Trim(), start + declaration.Index);
            var written = $"\"{name}: {value}\"";
            if (Address.Match(value) is { Success: true } address)
                ReviewFile(address.Groups[1].Value, at);
            else if (!CssParser.Knows(name))
                Report(at, $"There is no style \"{name}\"{ContentProblem.Hint(name, CssProperties.Names)}");
            else if (_isPlaced && name is "left" or "right" or "top" or "bottom" && !Percentage.IsMatch(value))
                Report(at, $"{written} is no place; popups have them in percent, as in \"{name}: 25%\".");
            else if (_isPlaced && name is "width" or "height" or "max-width" or "max-height" && !Size.IsMatch(value))
                Report(at, $"{written} is no size; popups have them in %, vw or vh, as in \"{name}: 25%\".");
            else if (_styles.ParseDeclarations($"{name}: {value}").Count == 0)
                Report(at, name.Contains("color") ? $"{written} is no colour such as #ffb52e." : $"{written} means nothing.");
        }
    }

    private static string Suggest(string name, IEnumerable<string> known) =>
        ContentProblem.Hint(name, known) is { Length: > 1 } hint ? hint : $"; it can be {string.Join(", ", known)}.";

    private void Report(int at, string problem) => _problems.Add(new ContentProblem(file, _text.AsSpan(0, at).Count('\n') + 1, problem));

    [GeneratedRegex("<!--.*?-->", RegexOptions.Singleline)] private static partial Regex Comment { get; }
    [GeneratedRegex("[^\n]")] private static partial Regex Blank { get; }
    [GeneratedRegex(@"position\s*:\s*absolute", RegexOptions.IgnoreCase)] private static partial Regex Absolute { get; }
    [GeneratedRegex("<style.*?</style>", RegexOptions.Singleline | RegexOptions.IgnoreCase)] private static partial Regex Sheet { get; }
    [GeneratedRegex("{([^{}]*)}")] private static partial Regex Block { get; }
    [GeneratedRegex(@"(?<=[{}>]\s*)(?<name>[^{}@<>\s][^{}@<>]*){[^{}]*(?={|</style)")] private static partial Regex OpenRule { get; }
    [GeneratedRegex(@"\.([a-z][\w-]*)[^{}]*{", RegexOptions.IgnoreCase)] private static partial Regex Class { get; }
    [GeneratedRegex(@"=""[^""]*(?:[<>]|\s[\w-]+="")")] private static partial Regex OpenQuote { get; }
    [GeneratedRegex("</?(?<name>[a-z][\\w-]*)[^<>]*>", RegexOptions.IgnoreCase)] private static partial Regex Tag { get; }
    [GeneratedRegex(@"(?<name>[\w-]+)\s*:\s*(?<value>(?:url\([^)]*\)|[^;])+)")] private static partial Regex Declaration { get; }
    [GeneratedRegex(@"^url\(\s*[""']?(.*?)[""']?\s*\)$", RegexOptions.IgnoreCase)] private static partial Regex Address { get; }
    [GeneratedRegex(@"^(-?[\d.]+%?|auto)$")] private static partial Regex Percentage { get; }
    [GeneratedRegex(@"^([\d.]+(%|vw|vh)|0|auto|none)$")] private static partial Regex Size { get; }
    [GeneratedRegex(@"<(?<name>[a-z][\w-]*)(?:""[^""]*""|'[^']*'|[^'"">])*>", RegexOptions.IgnoreCase)] private static partial Regex Element { get; }
    [GeneratedRegex(@"(?<name>[\w-]+)\s*=\s*(?:""(?<value>[^""]*)""|'(?<value>[^']*)')")] private static partial Regex Attribute { get; }
}
