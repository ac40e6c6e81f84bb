namespace Game.Platform.Texts;

/// <summary>The texts of one language by their keys.</summary>
public sealed class LanguageData : Dictionary<string, string>
{
    public const string VersionKey = "vrel_i18n_version";

    /// <summary>The version of the texts; empty when the table does not tell.</summary>
    public string Version => this.GetValueOrDefault(VersionKey, "");
}
