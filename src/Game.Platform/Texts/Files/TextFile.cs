namespace Game.Platform.Texts;

/// <summary>The texts of one part of the game, in every language.</summary>
public sealed class TextFile(string path, IEnumerable<string> languages) : DataAsset
{
    public const string Extension = ".texts";

    public string Path => path;

    /// <summary>The keys in all files of a bundle, also in those with mistakes.</summary>
    public static IEnumerable<string> FindKeys(Bundle bundle) =>
        from file in FindPaths(bundle)
        from line in new TextAsset(bundle.ReadFile(file)!).Text.Split('\n')
        where line.Length > 0 && !char.IsWhiteSpace(line[0]) && line[0] != '#'
        select line.TrimEnd();

    internal static IEnumerable<string> FindPaths(Bundle bundle) => bundle.Files.Where(static path => path.EndsWith(Extension, StringComparison.Ordinal));

    /// <summary>The line number of each key.</summary>
    public Dictionary<string, int> Lines { get; } = [];

    public Dictionary<string, LanguageData> Languages { get; } = languages.ToDictionary(static language => language, static _ => new LanguageData());
}
