namespace Game.Platform.Preferences;

/// <summary>A second copy of the player's login data, from which a new installation can restore the account.</summary>
public static partial class BackupPrefs
{
    [Dependency] private static partial ProtectedPreferences ProtectedPreferences { get; }

    public const string Prefix = "backup/";

    public static void SetString(string key, string value) => ProtectedPreferences.SetString(Prefix + key, value);

    public static string GetString(string key, string defaultValue = "") => ProtectedPreferences.GetString(Prefix + key, defaultValue);

    public static void DeleteKey(string key) => ProtectedPreferences.Delete(Prefix + key);

    public static void Clear() => ProtectedPreferences.DeleteAll(Prefix);
}
