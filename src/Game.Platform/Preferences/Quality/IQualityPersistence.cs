namespace Game.Platform.Preferences;

/// <summary>Remembers the quality that was chosen for the device.</summary>
public interface IQualityPersistence<T> where T : struct, Enum
{
    T? GetPersistedQuality();

    /// <summary>Remembers a quality, or forgets it.</summary>
    void SetPersistedQuality(T? quality);
}
