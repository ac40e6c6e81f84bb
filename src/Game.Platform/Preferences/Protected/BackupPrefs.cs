namespace Game.Platform.Preferences;

/// <summary>A second place for the player's login record, from which a new installation recovers the account.</summary>
public static class BackupPrefs
{
    private const string Prefix = "backup/";

    public static void SetString(string key, string value) => ProtectedPreferences.Current.SetString(Prefix + key, value);

    public static string GetString(string key, string defaultValue = "") => ProtectedPreferences.Current.GetString(Prefix + key, defaultValue);

    public static void DeleteKey(string key) => ProtectedPreferences.Current.Delete(Prefix + key);

    public static void Clear() => ProtectedPreferences.Current.DeleteAll(Prefix);
}
