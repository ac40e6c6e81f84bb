using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Finds a font of the system for letters that the game's own fonts lack: rare Chinese ones, those of all other languages, and emoji.</summary>
internal sealed class SystemFonts : IDisposable
{
    /// <summary>Parts of file names, the best fonts first.</summary>
    private static readonly string[] ChineseNames =
        ["NotoSansCJK-Bold", "NotoSansSC", "NotoSansCJK", "SourceHanSans", "wqy-microhei", "wqy-zenhei", "msyhbd", "msyh", "PingFang", "Hiragino Sans GB", "STHeiti", "simhei", "DroidSansFallback"];

    /// <summary>Their Greek and Russian letters are better than those of Chinese fonts.</summary>
    private static readonly string[] EuropeanNames = ["NotoSans-Bold.", "DejaVuSans-Bold.", "LiberationSans-Bold.", "Ubuntu-B.", "Roboto-Bold.", "FreeSansBold."];

    /// <summary>Parts of the names of files that are only taken where nothing else has a letter.</summary>
    private static readonly string[] LastNames = ["Italic", "Oblique", "Mono", "Serif", "Light", "Thin", "Condensed"];

    private static readonly string[] Folders =
    [
        "/usr/share/fonts", "/usr/local/share/fonts", "/System/Library/Fonts", "/Library/Fonts",
        Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Microsoft", "Windows", "Fonts"),
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local", "share", "fonts"),
    ];

    /// <summary>Those that the system has matched to a letter.</summary>
    private readonly List<SKTypeface> _matched = [];

    /// <summary>Letters for which a search through all files has yet to begin.</summary>
    private readonly HashSet<int> _wanted = [];

    /// <summary>Fonts that have drawn a letter. Only the search uses them, and there is one at a time.</summary>
    private readonly Dictionary<string, SKTypeface> _opened = [];

    private Task<(int Codepoint, SKTypeface Typeface)[]>? _search;
    private string[]? _files;
    private volatile bool _isDisposed;

    /// <summary>True while letters are looked for of which <see cref="TakeFound"/> may tell.</summary>
    public bool IsSearching => _wanted.Count > 0 || _search != null;

    /// <summary>Gives the same font again for other letters that it has. Where the system names none, one is looked for beside the caller's thread.</summary>
    public SKTypeface? Find(int codepoint)
    {
        if (SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, ["zh-Hans"], codepoint) is { } match && Draws(match, codepoint))
            return FindSame(match);

        if (CharUnicodeInfo.GetUnicodeCategory(codepoint) is not (UnicodeCategory.OtherNotAssigned or UnicodeCategory.PrivateUse))
            _wanted.Add(codepoint);

        return null;
    }

    /// <summary>Gives the letters that were found since the last call, each with its font, and goes on with those that were asked for meanwhile.</summary>
    public (int Codepoint, SKTypeface Typeface)[] TakeFound()
    {
        if (_search is { IsCompleted: false })
            return [];

        var found = _search?.Result ?? [];
        _search = null;
        if (_wanted.Count > 0)
        {
            int[] wanted = [.. _wanted];
            _wanted.Clear();
            _search = Task.Run(() => Search(wanted));
        }

        return found;
    }

    /// <summary>Waits for the search that runs.</summary>
    public void Wait() => _search?.Wait();

    /// <summary>Ends the search. The fonts that it has found belong to whoever took them.</summary>
    public void Dispose() => _isDisposed = true;

    /// <summary>The system may open the same font anew for each letter.</summary>
    private SKTypeface FindSame(SKTypeface typeface)
    {
        if (_matched.Find(known => (known.FamilyName, known.FontWeight, known.GlyphCount) == (typeface.FamilyName, typeface.FontWeight, typeface.GlyphCount)) is { } same)
            return same;

        _matched.Add(typeface);
        return typeface;
    }

    /// <summary>Opens one font after the other, until each letter has the best one, and keeps those that have drawn one.</summary>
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

    /// <summary>Fonts of pictures have no outlines, and the last resort of a Mac has a box for every letter.</summary>
    private static bool Draws(SKTypeface typeface, int codepoint)
    {
        using var font = new SKFont(typeface);
        if (!font.ContainsGlyph(codepoint) || typeface.FamilyName.Contains("LastResort", StringComparison.Ordinal))
            return false;

        using var path = font.GetGlyphPath(font.GetGlyph(codepoint));
        return path is { IsEmpty: false } || Rune.IsWhiteSpace(new Rune(codepoint));
    }
}
