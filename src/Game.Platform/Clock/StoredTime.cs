using System.Globalization;

namespace Game.Platform.Clock;

/// <summary>Stores moments in the preferences, in a format that does not depend on the region.</summary>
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
