namespace Game.LiveOps.Pages;

/// <summary>A node of a page: an element with its style and children, or a run of text.</summary>
public sealed class CssBox : CssBoxProperties
{
    private readonly List<CssBox> _boxes = [];
    private readonly List<CssRectWord> _words = [];
    private readonly CssValueParser _valueParser;

    /// <summary>Creates the root of a page.</summary>
    internal CssBox(CssValueParser valueParser) : base(null, valueParser)
    {
        _valueParser = valueParser;
        this[CssProperty.Display] = "block";
    }

    private CssBox(CssBox parent) : base(parent, parent._valueParser)
    {
        _valueParser = parent._valueParser;
        ParentBox = parent;
        parent._boxes.Add(this);
    }

    internal CssBox(CssBox parent, HtmlTag tag) : this(parent) => HtmlTag = tag;

    internal CssBox(CssBox parent, ReadOnlyMemory<char> text) : this(parent) => Text = text;

    public CssBox? ParentBox { get; }

    /// <summary>The tag of an element; null for the root and for texts.</summary>
    public HtmlTag? HtmlTag { get; }

    /// <summary>The children in document order.</summary>
    public IReadOnlyList<CssBox> Boxes => _boxes;

    /// <summary>The words of a text, with decoded entities.</summary>
    public IReadOnlyList<CssRectWord> Words => _words;

    /// <summary>The text as written in the page, with encoded entities; null for elements.</summary>
    public ReadOnlyMemory<char>? Text { get; }

    /// <summary>The text as displayed: words separated by single spaces, without spaces between Chinese characters.</summary>
    public string WordsText => string.Concat(_words.Select((word, index) => word.HasSpaceAfter && index < _words.Count - 1 ? word.Text + " " : word.Text));

    public bool IsBlock => Display == "block";
    public bool IsInline => Display is "inline" or "inline-block" && !Is("br");

    /// <summary>True if neither the box nor anything inside it is displayed.</summary>
    public bool IsHidden => Display == "none" || this[CssProperty.Visibility] == "hidden";

    /// <summary>True if a displayed box has an absolute position. Such a page has a fixed layout, and its texts do not flow.</summary>
    public bool HasPlaces => !IsHidden && (Position == "absolute" || _boxes.Exists(static box => box.HasPlaces));

    public bool Disabled => HasAttribute("disabled");
    public string HrefLink => GetAttribute("href");
    public string Src => GetAttribute("src");

    /// <summary>True if this is an element with the given name, in lower case.</summary>
    public bool Is(string tagName) => HtmlTag?.Name == tagName;

    public bool HasAttribute(string name) => HtmlTag != null && HtmlTag.Attributes.ContainsKey(name);

    public string GetAttribute(string name, string defaultValue = "") => HtmlTag?.Attributes.GetValueOrDefault(name) ?? defaultValue;

    /// <summary>Splits texts into words, and removes white space between blocks.</summary>
    internal void CorrectTexts()
    {
        for (var i = _boxes.Count - 1; i >= 0; i--)
        {
            var child = _boxes[i];
            if (child.Text is not { } text)
                child.CorrectTexts();
            else if (!text.Span.IsWhiteSpace() || child.KeepsSpaces || IsSpaceBetweenWords(i))
                child.ParseToWords(text.Span);
            else
                _boxes.RemoveAt(i);
        }
    }

    private bool KeepsSpaces => WhiteSpace is "pre" or "pre-wrap";

    private bool IsSpaceBetweenWords(int index)
    {
        var isAfterInline = index > 0 ? _boxes[index - 1].IsInline : IsInline;
        var isBeforeInline = index < _boxes.Count - 1 ? _boxes[index + 1].IsInline : IsInline;
        return _boxes.Count == 1 || isAfterInline && isBeforeInline;
    }

    private void ParseToWords(ReadOnlySpan<char> text)
    {
        var keepsLines = KeepsSpaces || WhiteSpace == "pre-line";
        var breaksAll = this[CssProperty.WordBreak] == "break-all";
        for (var at = 0; at < text.Length;)
        {
            var start = at;
            if (text[at] == '\r')
            {
                at++;
                continue;
            }

            while (at < text.Length && char.IsWhiteSpace(text[at]) && text[at] != '\n')
                at++;

            if (at > start)
            {
                if (KeepsSpaces)
                    _words.Add(new CssRectWord(text[start..at].ToString(), false, false));
            }
            else if (text[at] != '\n')
            {
                while (at < text.Length && !breaksAll && !char.IsWhiteSpace(text[at]) && text[at] != '-' && !HtmlUtils.IsAsianCharacter(text[at]))
                    at++;

                if (at < text.Length && !char.IsWhiteSpace(text[at]))
                    at++;

                var hasSpaceBefore = !KeepsSpaces && _words.Count == 0 && start > 0 && char.IsWhiteSpace(text[start - 1]);
                var hasSpaceAfter = !KeepsSpaces && at < text.Length && char.IsWhiteSpace(text[at]) && !(keepsLines && text[at] == '\n');
                _words.Add(new CssRectWord(HtmlUtils.DecodeHtml(text[start..at].ToString()), hasSpaceBefore, hasSpaceAfter));
            }

            if (at < text.Length && text[at] == '\n')
            {
                at++;
                if (keepsLines)
                    _words.Add(new CssRectWord("\n", false, false));
            }
        }
    }
}
