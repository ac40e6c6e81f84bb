namespace Game.Platform.Preferences;

/// <summary>Stores the selected quality of the device.</summary>
public interface IQualityPersistence<T> where T : struct, Enum
{
    T? GetPersistedQuality();

    /// <summary>Stores a quality, or deletes the stored one.</summary>
    void SetPersistedQuality(T? quality);
}
