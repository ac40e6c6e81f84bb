using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Finds a font of the system for letters that the game's own font lacks: rare Chinese ones, and those of all other languages.</summary>
internal sealed class SystemFonts
{
    /// <summary>Parts of file names, the best fonts first.</summary>
    private static readonly string[] ChineseNames =
        ["NotoSansCJK-Bold", "NotoSansSC", "NotoSansCJK", "SourceHanSans", "wqy-microhei", "wqy-zenhei", "msyhbd", "msyh", "PingFang", "Hiragino Sans GB", "STHeiti", "simhei", "DroidSansFallback"];

    private static readonly string[] OtherNames = ["NotoSans-Bold.", "DejaVuSans-Bold.", "LiberationSans-Bold.", "Ubuntu-B.", "Roboto-Bold.", "FreeSansBold.", "NotoSansKR", "NanumGothicBold."];

    private static readonly string[] Folders =
    [
        "/usr/share/fonts", "/usr/local/share/fonts", "/System/Library/Fonts", "/Library/Fonts",
        Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local", "share", "fonts"),
    ];

    private string[]? _files;

    public SKTypeface? Find(int codepoint)
    {
        if (SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, ["zh-Hans"], codepoint) is { } match)
            return match;

        foreach (var file in _files ??= FindFiles())
        {
            var typeface = SKTypeface.FromFile(file);
            if (typeface != null && Has(typeface, codepoint))
                return typeface;

            typeface?.Dispose();
        }

        return null;
    }

    private static string[] FindFiles()
    {
        var all = Folders.Where(Directory.Exists).Distinct().SelectMany(static folder => Directory.EnumerateFiles(
            folder, "*", new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true })).ToArray();
        var chinese = Choose(ChineseNames);
        if (chinese.Length == 0)
        {
            var advice = OperatingSystem.IsLinux() ? " On Debian or Ubuntu one comes with: sudo apt install fonts-wqy-microhei" : "";
            Log.Error($"The system has no Chinese font, so that rare letters are missing.{advice}");
        }

        return [.. chinese, .. Choose(OtherNames)];

        string[] Choose(string[] names) => [.. names.SelectMany(name => all.Where(file => Path.GetFileName(file).Contains(name, StringComparison.OrdinalIgnoreCase))).Distinct()];
    }

    private static bool Has(SKTypeface typeface, int codepoint)
    {
        using var font = new SKFont(typeface);
        return font.ContainsGlyph(codepoint);
    }
}
