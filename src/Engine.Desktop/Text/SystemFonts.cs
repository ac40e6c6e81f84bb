using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Finds a font of the system, best a Chinese one, for letters that the game's own font lacks.</summary>
internal sealed class SystemFonts
{
    /// <summary>Parts of file names, the best fonts first.</summary>
    private static readonly string[] Chinese =
        ["NotoSansCJK-Bold", "NotoSansSC", "NotoSansCJK", "SourceHanSans", "wqy-microhei", "wqy-zenhei", "msyhbd", "msyh", "PingFang", "Hiragino Sans GB", "STHeiti", "simhei", "DroidSansFallback"];

    /// <summary>Some Chinese fonts know neither accents nor the names of people in Sofia and Athens.</summary>
    private static readonly string[] Others = ["NotoSans-Bold", "DejaVuSans-Bold", "LiberationSans-Bold", "FreeSansBold", "arialbd", "Arial Bold"];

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
            if (SKTypeface.FromFile(file) is { } typeface && Has(typeface, codepoint))
                return typeface;
        }

        return null;
    }

    private static string[] FindFiles()
    {
        var all = Folders.Where(Directory.Exists).Distinct().SelectMany(static folder => Directory.EnumerateFiles(
            folder, "*", new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true })).ToArray();
        var chinese = Pick(Chinese);
        if (chinese.Length == 0)
        {
            var advice = OperatingSystem.IsLinux() ? " On Debian or Ubuntu one comes with: sudo apt install fonts-wqy-microhei" : "";
            Log.Error($"The system has no Chinese font, so that rare letters are missing.{advice}");
        }

        return [.. chinese, .. Pick(Others)];

        string[] Pick(string[] names) => [.. names.SelectMany(name => all.Where(file => Path.GetFileName(file).Contains(name, StringComparison.OrdinalIgnoreCase))).Distinct()];
    }

    private static bool Has(SKTypeface typeface, int codepoint)
    {
        using var font = new SKFont(typeface);
        return font.ContainsGlyph(codepoint);
    }
}
