using System.Globalization;

namespace Game.Platform.Clock;

/// <summary>Moments in the preferences, written the same way in every country.</summary>
internal static partial class StoredTime
{
    [Dependency] private static partial PreferenceStore Preferences { get; }

    public static DateTime? Read(string key) =>
        DateTime.TryParse(Preferences.GetString(key), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time)
            ? time.ToUniversalTime()
            : null;

    public static void Write(string key, DateTime time) =>
        Preferences.SetString(key, time.ToString("O", CultureInfo.InvariantCulture));
}
