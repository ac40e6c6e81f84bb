namespace Game.Platform.Texts;

/// <summary>The texts of one part of the game, in every language.</summary>
public sealed class TextFile(string path, IEnumerable<string> languages) : DataAsset
{
    public const string Extension = ".texts";

    public string Path => path;

    /// <summary>The line number of each key.</summary>
    public Dictionary<string, int> Lines { get; } = [];

    public Dictionary<string, LanguageData> Languages { get; } = languages.ToDictionary(static language => language, static _ => new LanguageData());
}
