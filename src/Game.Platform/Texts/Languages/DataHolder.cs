using Game.Platform.Modules;

namespace Game.Platform.Texts;

/// <summary>The loaded texts and languages of the running program.</summary>
internal sealed class DataHolder
{
    private LocalizationData? _settings;

    public LanguagesContainer LanguagesContainer { get; } = new();
    public SelectedLanguageCache SelectedLanguage { get; } = new();

    /// <summary>The languages that come with the program.</summary>
    public List<LanguageInfo> MetaDataLanguageInfos { get; } = [];

    /// <summary>The version of the tables that come with the program. Empty until they are read.</summary>
    public string MetaDataVersion { get; set; } = "";

    /// <summary>A list of languages that is invalid, so that its mistake is logged only once.</summary>
    public string? RefusedMetaData { get; set; }

    /// <summary>Whether text files have changed since the tables were loaded.</summary>
    public bool IsOutdated { get; set; }

    public bool HasMetaData => MetaDataLanguageInfos.Count > 0 && MetaDataVersion.Length > 0;

    public LocalizationData Settings
    {
        get
        {
            if (!_settings.Exists())
                _settings = ModuleData.Load<LocalizationData>();

            return _settings.Exists() ? _settings : _settings = new LocalizationData();
        }
    }

    /// <summary>Notifies readers of texts when their texts change.</summary>
    public Changes Texts { get; } = new();

    public Action? StringsLoaded { get; set; }
    public Action? LanguageChanged { get; set; }
}
