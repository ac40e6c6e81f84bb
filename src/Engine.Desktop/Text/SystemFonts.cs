using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Finds a Chinese font of the system for letters that the game's own font lacks.</summary>
internal static class SystemFonts
{
    /// <summary>Parts of file names, the best fonts first.</summary>
    private static readonly string[] Names =
        ["NotoSansCJK-Bold", "NotoSansSC", "NotoSansCJK", "SourceHanSans", "wqy-microhei", "wqy-zenhei", "msyhbd", "msyh", "PingFang", "Hiragino Sans GB", "STHeiti", "simhei", "DroidSansFallback"];

    private static readonly string[] Folders =
    [
        "/usr/share/fonts", "/usr/local/share/fonts", "/System/Library/Fonts", "/Library/Fonts",
        Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local", "share", "fonts"),
    ];

    public static SKTypeface? Find(int codepoint)
    {
        if (SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, ["zh-Hans"], codepoint) is { } match)
            return match;

        var files = Folders.Where(Directory.Exists).Distinct().SelectMany(static folder => Directory.EnumerateFiles(
            folder, "*", new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true })).ToArray();
        foreach (var name in Names)
        {
            foreach (var file in files.Where(file => Path.GetFileName(file).Contains(name, StringComparison.OrdinalIgnoreCase)))
            {
                if (SKTypeface.FromFile(file) is { } typeface && Has(typeface, codepoint))
                    return typeface;
            }
        }

        return null;
    }

    private static bool Has(SKTypeface typeface, int codepoint)
    {
        using var font = new SKFont(typeface);
        return font.ContainsGlyph(codepoint);
    }
}
