using System.Text;
using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Finds a font of the system for letters that the game's own fonts lack: rare Chinese ones, those of all other languages, and emoji.</summary>
internal sealed class SystemFonts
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

    /// <summary>The best first, as far as letters were looked for.</summary>
    private readonly List<SKTypeface> _opened = [];
    private Queue<string>? _files;

    /// <summary>Gives the same font again for other letters that it has.</summary>
    public SKTypeface? Find(int codepoint)
    {
        if (SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, ["zh-Hans"], codepoint) is { } match && Draws(match, codepoint))
            return FindSame(match);

        if (_opened.Find(typeface => Draws(typeface, codepoint)) is { } opened)
            return opened;

        _files ??= FindFiles();
        while (_files.TryDequeue(out var file))
        {
            if (SKTypeface.FromFile(file) is not { } typeface)
                continue;

            _opened.Add(typeface);
            if (Draws(typeface, codepoint))
                return typeface;
        }

        return null;
    }

    /// <summary>The system may open the same font anew for each letter.</summary>
    private SKTypeface FindSame(SKTypeface typeface)
    {
        if (_opened.Find(known => (known.FamilyName, known.FontWeight, known.GlyphCount) == (typeface.FamilyName, typeface.FontWeight, typeface.GlyphCount)) is { } same)
            return same;

        _opened.Add(typeface);
        return typeface;
    }

    private static Queue<string> FindFiles()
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
        return new Queue<string>(Choose(EuropeanNames).Concat(chinese).Concat(others).Distinct());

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
