namespace Game.LiveOps.Pages;

/// <summary>Parses HTML into a tree of boxes without styles. Never fails: invalid tags are treated as text.</summary>
/// <remarks>Pages come from outside, so their size is limited. Elements that are nested too
/// deeply become children of the deepest level; further elements are ignored.</remarks>
public sealed class HtmlParser
{
    public const int MostCharacters = 256 * 1024;
    public const int MostElements = 2000;
    public const int MostLevels = 64;

    private readonly string _source;
    private readonly CssBox _root;
    private readonly int _lastTagEnd;
    private readonly int _lastCommentEnd;

    private CssBox _current;
    private int _level;
    private int _levelsTooDeep;
    private int _elements;
    private int _texts;

    private HtmlParser(string source, CssValueParser valueParser)
    {
        _source = source;
        _lastTagEnd = source.LastIndexOf('>');
        _lastCommentEnd = source.LastIndexOf("-->", StringComparison.Ordinal);
        _current = _root = new CssBox(valueParser);
    }

    /// <summary>Parses a page and returns its root, which is not an element itself.</summary>
    public static CssBox ParseDocument(string source, CssValueParser valueParser)
    {
        var parser = new HtmlParser(source.Length > MostCharacters ? source[..MostCharacters] : source, valueParser);
        parser.Parse();
        return parser._root;
    }

    private void Parse()
    {
        var at = 0;
        var search = 0;
        while (true)
        {
            if (_elements >= MostElements || _texts >= 2 * MostElements)
                return;

            var tag = search < _source.Length ? _source.IndexOf('<', search) : -1;
            if (tag < 0)
                break;

            // A "<" before a space, as in "5 < 6", does not begin a tag.
            if (tag < _lastTagEnd && (_source[tag + 1] is '>' || char.IsWhiteSpace(_source[tag + 1])))
            {
                search = tag + 1;
                continue;
            }

            AddText(at, tag, _current);
            at = tag;
            if (tag > _lastTagEnd)
                break;

            at = search = _source[tag + 1] == '!' ? SkipDeclaration(tag) : ParseTag(tag);
        }

        // Text after the last tag is added to the root.
        if (!_source.AsSpan(at).IsWhiteSpace())
            AddText(at, _source.Length, _root);
    }

    private int SkipDeclaration(int tag)
    {
        var isComment = tag + 2 < _source.Length && _source[tag + 2] == '-';
        if (!isComment)
            return _source.IndexOf('>', tag) + 1;

        return _lastCommentEnd < tag + 2 ? tag + 2 : _source.IndexOf("-->", tag + 2, StringComparison.Ordinal) + 3;
    }

    private int ParseTag(int tag)
    {
        var end = _source.IndexOf('>', tag);
        var isClosing = _source[tag + 1] == '/';
        var isSingle = _source[end - 1] == '/';
        var content = _source[(tag + (isClosing ? 2 : 1))..Math.Max(end, tag + 2)].TrimEnd('/');
        var length = content.AsSpan().IndexOfAny(" \t\r\n\f");
        var name = (length < 0 ? content : content[..length]).ToLowerInvariant();
        if (isClosing)
        {
            if (!HtmlUtils.IsSingleTag(name))
                Close(name);

            return end + 1;
        }

        isSingle |= HtmlUtils.IsSingleTag(name);
        var box = Open(new HtmlTag(name, isSingle, length < 0 ? HtmlTag.NoAttributes : ParseAttributes(content, length)));
        return !isSingle && name is "style" or "script" ? SkipRawText(box, name, end + 1) : end + 1;
    }

    private CssBox Open(HtmlTag tag)
    {
        _elements++;
        var box = new CssBox(_current, tag);
        if (tag.Name == "hr")
            box[CssProperty.Display] = "block";

        // Frames are not supported. They are drawn as an empty box with a border.
        if (tag.Name == "iframe")
        {
            box.SetAllBorders("solid", "2px", "#A0A0A0");
            box[CssProperty.BorderRightColor] = box[CssProperty.BorderBottomColor] = "#E3E3E3";
        }

        if (tag.IsSingle)
            return box;

        if (_level == MostLevels)
        {
            _levelsTooDeep++;
            return box;
        }

        _current = box;
        _level++;
        return box;
    }

    // An end tag without a matching open element closes the innermost element.
    private void Close(string name)
    {
        if (_levelsTooDeep > 0)
        {
            _levelsTooDeep--;
            return;
        }

        var closed = _current;
        var levels = 1;
        for (; closed != _root && !closed.Is(name); levels++)
            closed = closed.ParentBox!;

        if (closed == _root)
            (closed, levels) = (_current, 1);

        if (closed == _root)
            return;

        _current = closed.ParentBox!;
        _level -= levels;
    }

    // The content of style sheets is kept as a text. Scripts are ignored.
    private int SkipRawText(CssBox box, string name, int start)
    {
        var end = _source.IndexOf($"</{name}>", start, StringComparison.OrdinalIgnoreCase);
        if (end < 0)
            return _source.Length;

        if (name == "style")
            AddText(start, end, box);

        return end;
    }

    private void AddText(int start, int end, CssBox parent)
    {
        if (start >= end)
            return;

        _texts++;
        _ = new CssBox(parent, _source.AsMemory(start, end - start));
    }

    // An attribute without "=" takes the next word as its value. Existing pages rely on this.
    private static Dictionary<string, string> ParseAttributes(string content, int at)
    {
        var attributes = new Dictionary<string, string>();
        while ((at = Skip(at, char.IsWhiteSpace)) < content.Length)
        {
            var start = at;
            at = Skip(at + 1, static letter => !char.IsWhiteSpace(letter) && letter != '=');
            var name = content[start..at].ToLowerInvariant();
            at = Skip(at, static letter => char.IsWhiteSpace(letter) || letter == '=');
            var quote = at < content.Length && content[at] is '"' or '\'' ? content[at++] : default;
            start = at;
            at = Skip(at, quote == default ? static letter => !char.IsWhiteSpace(letter) : letter => letter != quote);
            attributes[name] = HtmlUtils.DecodeHtml(content[start..at]);
            at++;
        }

        return attributes;

        int Skip(int from, Func<char, bool> isSkipped)
        {
            while (from < content.Length && isSkipped(content[from]))
                from++;

            return from;
        }
    }
}
