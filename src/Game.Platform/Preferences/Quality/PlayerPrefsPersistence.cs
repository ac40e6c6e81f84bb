using System.Globalization;

namespace Game.Platform.Preferences;

/// <summary>Remembers the quality in the preferences, apart for each version of the classifier.</summary>
public class PlayerPrefsPersistence<T> : IQualityPersistence<T> where T : struct, Enum
{
    protected virtual string PersistQualityKey =>
        "QualitySettings.Level" + (QualitySettingsData.Data.ClassifierVersionNumber is var version and >= 1 ? version.ToString(CultureInfo.InvariantCulture) : "");

    public T? GetPersistedQuality() =>
        PreferenceStore.Current.Has(PersistQualityKey) ? (T)Enum.ToObject(typeof(T), PreferenceStore.Current.GetInt(PersistQualityKey)) : null;

    public void SetPersistedQuality(T? quality)
    {
        if (quality is { } chosen)
            PreferenceStore.Current.SetInt(PersistQualityKey, Convert.ToInt32(chosen, CultureInfo.InvariantCulture));
        else
            PreferenceStore.Current.Delete(PersistQualityKey);

        PreferenceStore.Current.Save();
    }
}
