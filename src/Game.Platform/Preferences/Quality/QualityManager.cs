using Engine.Rendering;

namespace Game.Platform.Preferences;

/// <summary>The levels of graphics quality, and the present one.</summary>
public sealed partial class QualityManager : DataAsset
{
    [Dependency] private partial RenderSystem Rendering { get; }

    /// <summary>One entry for each level, from the lowest to the highest.</summary>
    [Field] private List<Quality> _qualities = [];

    private YarvoQualitySettings? _settings;
    private GraphicsQuality? _first;

    public event Action? OnQualityChanged;

    public int Level { get; private set; }

    public Quality CurrentQuality => _qualities[Level];

    private YarvoQualitySettings Settings => _settings ??= new YarvoQualitySettings();

    public Quality GetQualityAtLevel(int index) => _qualities[index];

    /// <summary>Applies the level that the player has chosen, or that suits the device.</summary>
    public void Setup()
    {
        _first ??= Rendering.Settings.Quality;
        Rendering.Settings.IsQualityChosen = PlayerPreferences.IsQualityChosen;

        // Stores nothing that the player has not chosen: the next start may have a better graphics driver.
        ApplyQualityLevel(FindSavedQualityLevel(), save: false, initialization: true);
    }

    /// <summary>The player's choice, or else the level for the device, or else the initial level of the window.</summary>
    public int FindSavedQualityLevel() => (int)(Settings.GetPersistedOrDeviceQuality() ?? (QualityLevel)(_first ?? Rendering.Settings.Quality));

    /// <summary>Applies the player's choice. It stays, even if the frame rate is low.</summary>
    public void Choose(QualityLevel level)
    {
        // The remote settings may have requested a new classification of the device. The player's choice replaces it.
        Settings.ForceDeviceReclassification = false;
        PlayerPreferences.IsQualityChosen = Rendering.Settings.IsQualityChosen = true;
        ApplyQualityLevel((int)level, save: true);
    }

    public void ApplyQualityLevel(int newLevel, bool save, bool initialization = false)
    {
        var before = CurrentQuality;
        Level = Math.Clamp(newLevel, 0, _qualities.Count - 1);
        var quality = CurrentQuality;
        if (initialization)
            Settings.InitializeContextAndQuality(YarvoRuntimeContext.Game, quality.Level, applyExpensiveChanges: true);
        else
            Settings.SetQuality(quality.Level, applyExpensiveChanges: true);

        Rendering.Settings.MaximumShaderDetail = quality.ShaderLOD;
        Rendering.Globals.SetKeyword(before.ShaderKeyword, enabled: false);
        Rendering.Globals.SetKeyword(quality.ShaderKeyword, enabled: true);
        if (save)
            SaveQualityLevel(quality.Level);

        OnQualityChanged?.Invoke();
    }

    /// <summary>Returns whether there was a higher level.</summary>
    public bool IncreaseQuality(bool save) => ChangeBy(1, save);

    /// <summary>Returns whether there was a lower level.</summary>
    public bool DecreaseQuality(bool save) => ChangeBy(-1, save);

    public void SaveQualityLevel(QualityLevel level) => Settings.SetPersistedQuality(level);

    private bool ChangeBy(int steps, bool save)
    {
        var before = Level;
        ApplyQualityLevel(Level + steps, save);
        return Level != before;
    }
}
