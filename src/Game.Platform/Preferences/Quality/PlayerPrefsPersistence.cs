/*
 * Keeps the selected quality as an integer in PreferenceStore, by default under a key without an
 * account prefix, so that all accounts on the device share it.
 */
using System.Globalization;

namespace Game.Platform.Preferences;

/// <summary>Stores the quality in the preferences, separately for each version of the classifier.</summary>
public partial class PlayerPrefsPersistence<T> : IQualityPersistence<T> where T : struct, Enum
{
    [Dependency] private partial PreferenceStore Preferences { get; }

    /// <summary>
    /// Version 3 gives "QualitySettings.Level3", and version 0 the name without a number. After a
    /// change of version, nothing counts as stored until a quality is set under the new key.
    /// </summary>
    protected virtual string PersistQualityKey =>
        "QualitySettings.Level" + (QualitySettingsData.Data.ClassifierVersionNumber is var version and >= 1 ? version.ToString(CultureInfo.InvariantCulture) : "");

    public T? GetPersistedQuality() =>
        Preferences.Has(PersistQualityKey) ? (T)Enum.ToObject(typeof(T), Preferences.GetInt(PersistQualityKey)) : null;

    public void SetPersistedQuality(T? quality)
    {
        if (quality is { } chosen)
            Preferences.SetInt(PersistQualityKey, Convert.ToInt32(chosen, CultureInfo.InvariantCulture));
        else
            Preferences.Delete(PersistQualityKey);

        Preferences.Save();
    }
}
