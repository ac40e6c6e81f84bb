namespace Game.Platform.Preferences;

/// <summary>What the player set, and what the device runs with.</summary>
public static partial class PlayerPreferences
{
    private const int SecondsToLeave = 10;

    public static string Language
    {
        get => GetString(ChosenLanguage(), LocalizationPreferences.GetSystemLanguage());
        set => SetString(ChosenLanguage(), value);
    }

    [OfDevice("Region", "auto")] public static partial string Region { get; set; }
    [OfDevice("AutoRegion", "cn")] public static partial string AutoRegion { get; }
    [OfDevice("IsQualityChosen")] public static partial bool IsQualityChosen { get; set; }
    [OfDevice("MaxFps")] public static partial int MaxFps { get; set; }
    [OfDevice("soundFxOnPref", true)] public static partial bool SoundFxOn { get; set; }
    [OfDevice("soundMusicOnPref", true)] public static partial bool SoundMusicOn { get; set; }
    [OfDevice("SupportChannelId", 1)] public static partial int SupportChannelId { get; set; }
    [OfDevice("IsTeamUpDoNotDisturb")] public static partial bool IsTeamUpDoNotDisturb { get; set; }

    /// <summary>Whose account has plain names for what others keep under names of their own.</summary>
    [OfDevice("FirstAccount")] public static partial string FirstAccount { get; set; }

    /// <summary>Seconds that a restart of the game waits.</summary>
    [OfDevice("RestartGameDelay")] public static partial int RestartGameDelay { get; set; }

    /// <summary>Whether the connection was given up on purpose a moment ago.</summary>
    public static bool ShouldIgnoreSafeDisconnectEvent
    {
        get => GetIntWithTTL(LeftOnPurpose(), -1, SecondsToLeave) != -1;
        set => SetIntWithTTL(LeftOnPurpose(), SecondsToLeave, value ? 1 : -1);
    }

    [OfDevice("Language")] private static partial string ChosenLanguage();
    [OfDevice("ShouldIgnoreSafeDisconnectEvent")] private static partial string LeftOnPurpose();
}
