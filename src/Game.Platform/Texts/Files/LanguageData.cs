namespace Game.Platform.Texts;

/// <summary>The texts of one language, by key.</summary>
public sealed class LanguageData : Dictionary<string, string>
{
    public const string VersionKey = "vrel_i18n_version";

    /// <summary>The version of the texts. Empty if the table has none.</summary>
    public string Version => this.GetValueOrDefault(VersionKey, "");
}
