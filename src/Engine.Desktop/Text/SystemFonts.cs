using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Finds a system font for characters that the game's own fonts lack: rare Chinese ones, other scripts, and emoji.</summary>
internal sealed class SystemFonts : IDisposable
{
    /// <summary>Parts of the file names of Chinese fonts, best first.</summary>
    private static readonly string[] ChineseNames =
        ["NotoSansCJK-Bold", "NotoSansSC", "NotoSansCJK", "SourceHanSans", "wqy-microhei", "wqy-zenhei", "msyhbd", "msyh", "PingFang", "Hiragino Sans GB", "STHeiti", "simhei", "DroidSansFallback"];

    /// <summary>Parts of the file names of fonts whose Greek and Russian letters are better than those of Chinese fonts.</summary>
    private static readonly string[] EuropeanNames = ["NotoSans-Bold.", "DejaVuSans-Bold.", "LiberationSans-Bold.", "Ubuntu-B.", "Roboto-Bold.", "FreeSansBold."];

    /// <summary>Parts of the file names of fonts that are used only if no other font has a character.</summary>
    private static readonly string[] LastNames = ["Italic", "Oblique", "Mono", "Serif", "Light", "Thin", "Condensed"];

    private static readonly string[] Folders =
    [
        "/usr/share/fonts", "/usr/local/share/fonts", "/System/Library/Fonts", "/Library/Fonts",
        Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Microsoft", "Windows", "Fonts"),
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local", "share", "fonts"),
    ];

    /// <summary>Fonts that the system has returned for a character.</summary>
    private readonly List<SKTypeface> _matched = [];

    /// <summary>Characters that the next search through all font files looks for.</summary>
    private readonly HashSet<int> _wanted = [];

    /// <summary>Open fonts that had at least one character, by file. Only the search uses them, and only one search runs at a time.</summary>
    private readonly Dictionary<string, SKTypeface> _opened = [];

    private Task<(int Codepoint, SKTypeface Typeface)[]>? _search;
    private string[]? _files;
    private volatile bool _isDisposed;

    /// <summary>Whether <see cref="TakeFound"/> may still return characters.</summary>
    public bool IsSearching => _wanted.Count > 0 || _search != null;

    /// <summary>
    /// Lets SkiaSharp list the system's fonts on another thread. It needs the list before it opens any font, also one of the game's own, and the
    /// first picture would have to wait for it.
    /// </summary>
    public static void ListAhead() => Task.Run(static () => SKFontManager.Default).Forget();

    /// <summary>
    /// Asks the system for a font that has a character. If there is none, a search through all font files is scheduled, and the result is
    /// null.
    /// </summary>
    public SKTypeface? Find(int codepoint)
    {
        if (SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, ["zh-Hans"], codepoint) is { } match && Draws(match, codepoint))
            return FindSame(match);

        if (CharUnicodeInfo.GetUnicodeCategory(codepoint) is not (UnicodeCategory.OtherNotAssigned or UnicodeCategory.PrivateUse))
            _wanted.Add(codepoint);

        return null;
    }

    /// <summary>
    /// Returns the characters that the last search has found, each with its font, and starts the next search if others were requested.
    /// </summary>
    public (int Codepoint, SKTypeface Typeface)[] TakeFound()
    {
        if (_search is { IsCompleted: false })
            return [];

        // A failed search must throw only once, and not in every frame.
        var search = _search;
        _search = null;
        var found = search?.GetAwaiter().GetResult() ?? [];
        if (_wanted.Count > 0)
        {
            int[] wanted = [.. _wanted];
            _wanted.Clear();
            _search = Task.Run(() => Search(wanted));
        }

        return found;
    }

    /// <summary>Waits for the running search.</summary>
    public void Wait() => _search?.Wait();

    /// <summary>Stops the search. Fonts that were already returned belong to their callers.</summary>
    public void Dispose()
    {
        _isDisposed = true;

        // The search may be reading a font that the caller closes next.
        Task.WaitAny(_search ?? Task.CompletedTask);
    }

    /// <summary>Returns an already known instance of a font, because the system may open the same font again for each character.</summary>
    private SKTypeface FindSame(SKTypeface typeface)
    {
        if (_matched.Find(known => (known.FamilyName, known.FontWeight, known.GlyphCount) == (typeface.FamilyName, typeface.FontWeight, typeface.GlyphCount)) is { } same)
            return same;

        _matched.Add(typeface);
        return typeface;
    }

    /// <summary>Searches the font files in order of preference until every character is found, and keeps those open that have one.</summary>
    private (int Codepoint, SKTypeface Typeface)[] Search(int[] codepoints)
    {
        var (found, left) = (new List<(int, SKTypeface)>(), codepoints.ToList());
        foreach (var file in _files ??= FindFiles())
        {
            if (left.Count == 0 || _isDisposed)
                break;

            var isNew = !_opened.TryGetValue(file, out var typeface);
            typeface ??= SKTypeface.FromFile(file);
            if (typeface == null)
                continue;

            var drawn = left.FindAll(codepoint => Draws(typeface, codepoint));
            found.AddRange(drawn.Select(codepoint => (codepoint, typeface)));
            left.RemoveAll(drawn.Contains);
            if (drawn.Count > 0)
                _opened[file] = typeface;
            else if (isNew)
                typeface.Dispose();
        }

        return [.. found];
    }

    private static string[] FindFiles()
    {
        var all = Folders.Where(Directory.Exists).Distinct().SelectMany(static folder => Directory.EnumerateFiles(
            folder, "*", new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true })).Where(IsFont).ToArray();
        var chinese = Choose(ChineseNames);
        if (chinese.Length == 0)
        {
            var advice = OperatingSystem.IsLinux() ? " On Debian or Ubuntu one comes with: sudo apt install fonts-wqy-microhei" : "";
            Log.Error($"The system has no Chinese font, so that rare letters are missing.{advice}");
        }

        var others = all.OrderBy(static file => Contains(file, LastNames)).ThenByDescending(static file => Contains(file, ["Bold"])).ThenBy(static file => file, StringComparer.Ordinal);
        return [.. Choose(EuropeanNames).Concat(chinese).Concat(others).Distinct()];

        string[] Choose(string[] names) => [.. names.SelectMany(name => all.Where(file => Contains(file, [name])))];
    }

    private static bool IsFont(string file) => Path.GetExtension(file).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc" or ".otc";

    private static bool Contains(string file, string[] names) => names.Any(name => Path.GetFileName(file).Contains(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// Whether a font has an outline for a character. Fonts of colour pictures have none, and the font "LastResort" of macOS has only a box
    /// for every character.
    /// </summary>
    private static bool Draws(SKTypeface typeface, int codepoint)
    {
        using var font = new SKFont(typeface);
        if (!font.ContainsGlyph(codepoint) || typeface.FamilyName.Contains("LastResort", StringComparison.Ordinal))
            return false;

        using var path = font.GetGlyphPath(font.GetGlyph(codepoint));
        return path is { IsEmpty: false } || Rune.IsWhiteSpace(new Rune(codepoint));
    }
}
