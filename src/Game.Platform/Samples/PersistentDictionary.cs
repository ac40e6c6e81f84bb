/*
 * Values live in the preference store under the prefix, an underscore and the key; nothing is
 * cached here, so instances with the same prefix share them. Dates are stored as text. The
 * increments read the present value and write back the sum.
 */
using System.Globalization;
using Game.Platform.Clock;

namespace Game.Platform.Samples;

/// <summary>Numbers, dates and counters that are stored in the preferences with a common prefix.</summary>
public sealed partial class PersistentDictionary(string keysPrefix)
{
    [Dependency] private partial PreferenceStore Preferences { get; }

    /// <summary>
    /// Stored dates parse only in exactly this format, so after a change GetDateDiff returns zero
    /// for the older ones.
    /// </summary>
    private const string DateFormat = "MM/dd/yyyy HH:mm:ss";

    private readonly string _prefix = keysPrefix + "_";

    public void Clear() => Preferences.DeleteAll(key => key.StartsWith(_prefix, StringComparison.Ordinal));

    public void SetInt(string key, int value) => Preferences.SetInt(_prefix + key, value);

    public void SetFloat(string key, float value) => Preferences.SetFloat(_prefix + key, value);

    public int GetInt(string key, int defaultValue) => Preferences.GetInt(_prefix + key, defaultValue);

    public float GetFloat(string key, float defaultValue) => Preferences.GetFloat(_prefix + key, defaultValue);

    public void SetDate(string key, DateTime date) =>
        Preferences.SetString(_prefix + key, date.ToString(DateFormat, CultureInfo.InvariantCulture));

    /// <summary>The time since the stored date, by the trusted clock; zero if there is no date.</summary>
    public TimeSpan GetDateDiff(string key)
    {
        var text = Preferences.GetString(_prefix + key);
        // The text holds no time zone, so SetDate must be given UTC dates to match this clock.
        return DateTime.TryParseExact(text, DateFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date)
            ? AppDateTime.UtcNow - date
            : TimeSpan.Zero;
    }

    /// <summary>
    /// A missing key counts as 0, so a first increment by 5 stores 5.
    /// </summary>
    public void IncrementIntValue(string key, int value) => SetInt(key, GetInt(key, 0) + value);

    public void IncrementCounter(string key) => IncrementIntValue(key, 1);

    public void IncrementFloatValue(string key, float value) => SetFloat(key, GetFloat(key, 0) + value);
}
