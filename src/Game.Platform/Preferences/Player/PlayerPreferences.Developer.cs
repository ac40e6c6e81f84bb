namespace Game.Platform.Preferences;

/// <summary>Overrides for those who build and test the game.</summary>
public static partial class PlayerPreferences
{
    public static string MockSelectedCharId => GetString("mockSelectedCharId", "cat");

    public static string MockActiveSkinCharId => GetString("mockActiveSkinCharId", "cat");

    public static int MockActiveSkinId => GetInt("mockActiveSkinId", 0);

    public static int UseCustomGameServerIp
    {
        get => GetInt("UseCustomGameServerIp", 0);
        set => SetInt("UseCustomGameServerIp", value);
    }

    public static string CustomGameServerIp
    {
        get => GetString("CustomGameServerIp", "");
        set => SetString("CustomGameServerIp", value);
    }

    public static string CustomLoginUsername
    {
        get => GetString("CustomLoginUsername", "");
        set => SetString("CustomLoginUsername", value);
    }

    public static string CustomSDKChannel
    {
        get => GetString("CustomSDKChannel", "TEST");
        set => SetString("CustomSDKChannel", value);
    }

    public static string CustomSubSDKChannel
    {
        get => GetString("CustomSubSDKChannel", "TEST");
        set => SetString("CustomSubSDKChannel", value);
    }

    public static void SetupPlaytest(bool active) => SetFlag("SetupPlaytest", active);
}
