using Game.Platform.Modules;

namespace Game.Platform.Texts;

/// <summary>What a running program knows about its texts.</summary>
internal sealed class DataHolder
{
    private LocalizationData? _settings;

    public LanguagesContainer LanguagesContainer { get; } = new();
    public SelectedLanguageCache SelectedLanguage { get; } = new();

    /// <summary>The languages that come with the program.</summary>
    public List<LanguageInfo> MetaDataLanguageInfos { get; } = [];

    /// <summary>The version of the tables that come with the program; empty before they are known.</summary>
    public string MetaDataVersion { get; set; } = "";

    /// <summary>Files of texts changed since the tables were filled.</summary>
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

    /// <summary>Tells whoever shows a text that he looked up here when it is another one.</summary>
    public Changes Texts { get; } = new();

    public Action? StringsLoaded { get; set; }
    public Action? LanguageChanged { get; set; }
}
