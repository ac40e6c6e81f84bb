namespace Game.Platform.Preferences;

/// <summary>
/// Defines the key of a stored value, and by its kind the owner: <c>[OfPlayer("MaxTrophies")] public static partial int Trophies { get; set; }</c>.
/// </summary>
/// <remarks>
/// On a method, it creates the key for one of many values: <c>[OfPlayer("LeagueUnlocked_{id}")] private static partial string League(int id)</c>.
/// </remarks>
/// <param name="fallback">The value while nothing is stored.</param>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Method)]
public abstract class PreferenceAttribute(string key, object? fallback) : Attribute
{
    public object? Fallback { get; } = fallback;

    /// <summary>Whether a new value is written to disk only when another value is saved.</summary>
    public bool IsSavedLater { get; init; }

    /// <summary>Whether a key belongs to this definition. Includes all keys that a method creates, and the one for the expiry time.</summary>
    public bool IsNameOf(string name) =>
        key.Split('{') is [var start, _, ..] ? name.StartsWith(start, StringComparison.Ordinal) : name == key || name == PlayerPreferences.TTLKey(key);
}

/// <summary>A setting or a state of the device, for all accounts.</summary>
public sealed class OfDeviceAttribute(string key, object? fallback = null) : PreferenceAttribute(key, fallback);

/// <summary>A value of the player's account. It is deleted together with the account.</summary>
public sealed class OfPlayerAttribute(string key, object? fallback = null) : PreferenceAttribute(key, fallback);
