namespace Game.Platform.Preferences;

/// <summary>What the player set, and what the device runs with.</summary>
public static partial class PlayerPreferences
{
    public static string Language
    {
        get => GetString("Language", LocalizationPreferences.GetSystemLanguage());
        set => SetString("Language", value);
    }

    public static string Region
    {
        get => GetString("Region", "auto");
        set => SetString("Region", value);
    }

    public static string AutoRegion => GetString("AutoRegion", "cn");

    public static bool IsQualityChosen
    {
        get => IsOne("IsQualityChosen");
        set => SetFlag("IsQualityChosen", value);
    }

    public static int MaxFps
    {
        get => GetInt("MaxFps", 0);
        set => SetInt("MaxFps", value);
    }

    public static bool SoundFxOn
    {
        get => IsSet("soundFxOnPref", defaultValue: true);
        set => SetFlag("soundFxOnPref", value);
    }

    public static bool SoundMusicOn
    {
        get => IsSet("soundMusicOnPref", defaultValue: true);
        set => SetFlag("soundMusicOnPref", value);
    }

    public static int SupportChannelId
    {
        get => GetInt("SupportChannelId", 1);
        set => SetInt("SupportChannelId", value);
    }

    public static bool IsTeamUpDoNotDisturb
    {
        get => IsOne("IsTeamUpDoNotDisturb");
        set => SetFlag("IsTeamUpDoNotDisturb", value);
    }

    /// <summary>Seconds that a restart of the game waits.</summary>
    public static int RestartGameDelay
    {
        get => GetInt("RestartGameDelay", 0);
        set => SetInt("RestartGameDelay", value);
    }

    /// <summary>Whether the connection was given up on purpose a moment ago.</summary>
    public static bool ShouldIgnoreSafeDisconnectEvent
    {
        get => GetIntWithTTL("ShouldIgnoreSafeDisconnectEvent", -1) != -1;
        set => SetIntWithTTL("ShouldIgnoreSafeDisconnectEvent", 10, value ? 1 : -1);
    }
}
