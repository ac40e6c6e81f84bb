using System.Globalization;

namespace Game.Platform.Clock;

/// <summary>Moments in the preferences, written the same way in every country.</summary>
internal static class StoredTime
{
    public static DateTime? Read(string key) =>
        DateTime.TryParse(PreferenceStore.Current.GetString(key), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time)
            ? time.ToUniversalTime()
            : null;

    public static void Write(string key, DateTime time) =>
        PreferenceStore.Current.SetString(key, time.ToString("O", CultureInfo.InvariantCulture));
}
