namespace Game.Platform.Preferences;

/// <summary>The player's settings, and those of the device.</summary>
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

    /// <summary>The id of the first account on this device. Its values are stored under plain names, those of other accounts with a prefix.</summary>
    [OfDevice("FirstAccount")] public static partial string FirstAccount { get; set; }

    /// <summary>Delay before a restart of the game, in seconds.</summary>
    [OfDevice("RestartGameDelay")] public static partial int RestartGameDelay { get; set; }

    /// <summary>Whether the game has closed the connection on purpose within the last seconds.</summary>
    public static bool ShouldIgnoreSafeDisconnectEvent
    {
        get => GetIntWithTTL(LeftOnPurpose(), -1, SecondsToLeave) != -1;
        set => SetIntWithTTL(LeftOnPurpose(), SecondsToLeave, value ? 1 : -1);
    }

    [OfDevice("Language")] private static partial string ChosenLanguage();
    [OfDevice("ShouldIgnoreSafeDisconnectEvent")] private static partial string LeftOnPurpose();
}
